#include "database.h"

#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/log.h"
#include "engine/record/json.h"

namespace zel {

namespace {
struct Damaged : Error {
    using Error::Error;
};

constexpr const char* kCopy = ".copy";

// The file with what SQLite keeps beside it.
void MoveFiles(const std::string& from, const std::string& to) {
    std::error_code ignored;
    for (const char* end : {"", "-wal", "-shm"}) std::filesystem::rename(from + end, to + end, ignored);
}
}  // namespace

Database::Database(const std::string& path, const std::function<void(const std::string&)>& tell) : m_Path(path) {
    if (path == ":memory:") {
        Open();
        return;
    }
    umask(077);  // the records hold what opens the accounts
    std::error_code error;
    if (std::filesystem::is_directory(path, error)) throw Error(path + " is a folder; the players' file belongs there");
    const std::string copy = path + kCopy;
    const bool has_copy = std::filesystem::file_size(copy, error) > 0 && !error;
    const bool is_there = std::filesystem::file_size(path, error) > 0 && !error;
    std::string trouble = is_there || !has_copy ? "" : "is missing";
    if (trouble.empty()) {
        // Whatever else goes wrong, such as a full disk, passes: the file stays, for it holds the latest.
        try {
            Open();
            CheckSound();
        } catch (const Damaged&) {
            trouble = "is damaged";
        }
    }
    if (!trouble.empty()) {
        sqlite3_close(std::exchange(m_Handle, nullptr));
        if (!has_copy)
            throw Error(
                fmt::format("{} {}. There is no copy of it to return to; the file stays as it is.", path, trouble));
        std::filesystem::copy_file(copy, path + ".new", std::filesystem::copy_options::overwrite_existing);
        MoveFiles(path, path + ".broken");
        std::filesystem::rename(path + ".new", path);
        Open();
        CheckSound();
        if (tell)
            tell(fmt::format(
                "{} {}. The players are back as they were in its last copy; the old file is kept as {}.broken.", path,
                trouble, path));
    }
    for (const char* end : {"", "-wal", "-shm"}) chmod((path + end).c_str(), 0600);
    KeepCopy();
}

void Database::CheckSound() {
    const Row found = Run("PRAGMA quick_check(1)");
    if (found != Row{"ok"}) throw Damaged("database: " + (found.empty() ? "no answer" : found[0]));
}

void Database::KeepCopy() {
    if (m_Path == ":memory:") return;
    const std::string copy = m_Path + kCopy, unfinished = copy + ".new";
    std::error_code error;
    std::filesystem::remove(unfinished, error);
    try {
        CheckSound();  // a damaged file must not replace its good copy
        Run("VACUUM INTO ?", {unfinished});
        std::filesystem::rename(unfinished, copy, error);
    } catch (const Error& failure) {
        LogError("no copy of the players' records: {}", failure.what());
    }
}

void Database::Open() {
    if (sqlite3_open(m_Path.c_str(), &m_Handle) != SQLITE_OK)
        throw Error(fmt::format("{} can't be opened: {}", m_Path, sqlite3_errmsg(m_Handle)));
    // FULL waits for the disk before a change counts.
    for (const char* sql : {"PRAGMA busy_timeout=5000", "PRAGMA journal_mode=WAL", "PRAGMA synchronous=FULL",
                            "CREATE TABLE IF NOT EXISTS players(id INTEGER PRIMARY KEY AUTOINCREMENT, udid TEXT "
                            "UNIQUE, code TEXT UNIQUE, "
                            "online_id TEXT UNIQUE, account TEXT NOT NULL, save TEXT)",
                            "CREATE TABLE IF NOT EXISTS links(service TEXT, outside TEXT, player INTEGER, "
                            "UNIQUE(service, outside), UNIQUE(service, player))",
                            "CREATE TABLE IF NOT EXISTS shared(kind TEXT, name TEXT, json TEXT, UNIQUE(kind, name))",
                            "CREATE TABLE IF NOT EXISTS receipts(player INTEGER, receipt TEXT, "
                            "UNIQUE(player, receipt))"})
        Run(sql);
}
Database::~Database() { sqlite3_close(m_Handle); }

Database::Change::~Change() {
    if (!m_IsKept) sqlite3_exec(m_Database.m_Handle, "ROLLBACK", nullptr, nullptr, nullptr);
}
void Database::Change::Keep() {
    m_Database.Run("COMMIT");
    m_IsKept = true;
}

std::vector<Database::Row> Database::RunAll(const char* sql, const std::vector<std::string>& values) {
    sqlite3_stmt* statement = nullptr;
    const auto check = [&](int result) {
        if (result == SQLITE_OK || result == SQLITE_ROW || result == SQLITE_DONE) return;
        const std::string reason = sqlite3_errmsg(m_Handle);
        sqlite3_finalize(statement);
        if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) throw Damaged("database: " + reason);
        throw Error("database: " + reason);
    };
    check(sqlite3_prepare_v2(m_Handle, sql, -1, &statement, nullptr));
    for (std::size_t i = 0; i < values.size(); ++i)  // empty texts stand for nothing, which may be there many times
        check(values[i].empty() ? sqlite3_bind_null(statement, static_cast<int>(i) + 1)
                                : sqlite3_bind_text(statement, static_cast<int>(i) + 1, values[i].data(),
                                                    static_cast<int>(values[i].size()), SQLITE_TRANSIENT));
    std::vector<Row> rows;
    int result;
    while (check(result = sqlite3_step(statement)), result == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(statement); ++i) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
            row.emplace_back(text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(statement, i)));
        }
    }
    check(sqlite3_finalize(statement));
    return rows;
}
Database::Row Database::Run(const char* sql, const std::vector<std::string>& values) {
    std::vector<Row> rows = RunAll(sql, values);
    return rows.empty() ? Row() : std::move(rows.front());
}

Account Database::Read(const Row& row) {
    std::string failure;
    std::optional<Account> account = FromJson<Account>(row[0], &failure);
    if (!account) throw Error("player " + row[1] + " can't be read: " + failure);
    account->user_id = std::atoi(row[1].c_str());
    return *std::move(account);
}

std::optional<Account> Database::Find(const char* column, const std::string& value) {
    if (value.empty()) return {};
    const auto row = Run(fmt::format("SELECT account, id FROM players WHERE {}=?", column).c_str(), {value});
    if (row.empty()) return {};
    return Read(row);
}
std::vector<Account> Database::Everyone() {
    std::vector<Account> accounts;
    for (const Row& row : RunAll("SELECT account, id FROM players ORDER BY id")) accounts.push_back(Read(row));
    return accounts;
}
std::optional<Account> Database::FindByDevice(const std::string& udid) { return Find("udid", udid); }
std::optional<Account> Database::FindByCode(const std::string& code) { return Find("code", code); }
std::optional<Account> Database::FindByOnlineId(const std::string& id) { return Find("online_id", id); }

std::optional<Account> Database::FindByNumber(int id) { return Find("id", std::to_string(id)); }

Account Database::Create(const std::string& udid) {
    Account account;
    account.udid = udid;
    Run("INSERT INTO players(udid, account) VALUES(?, ?)", {udid, ToJson(account)});
    account.user_id = static_cast<int>(sqlite3_last_insert_rowid(m_Handle));
    return account;
}
void Database::Store(const Account& account) {
    Run("UPDATE players SET udid=?, code=?, online_id=?, account=? WHERE id=?",
        {account.udid, account.migration_code, account.online_id, ToJson(account), std::to_string(account.user_id)});
}
void Database::Remove(const Account& account) {
    Run("DELETE FROM players WHERE id=?", {std::to_string(account.user_id)});
    Run("DELETE FROM links WHERE player=?", {std::to_string(account.user_id)});
}

std::string Database::LoadSave(const Account& account) {
    const auto row = Run("SELECT save FROM players WHERE id=?", {std::to_string(account.user_id)});
    return row.empty() ? "" : row[0];
}
void Database::StoreSave(const Account& account, const std::string& json) {
    Run("UPDATE players SET save=? WHERE id=?", {json, std::to_string(account.user_id)});
}

int Database::LinkedTo(const std::string& service, const std::string& outside) {
    const auto row = Run("SELECT player FROM links WHERE service=? AND outside=?", {service, outside});
    return row.empty() ? 0 : std::atoi(row[0].c_str());
}
bool Database::IsLinked(const std::string& service, const Account& account) {
    return !Run("SELECT 1 FROM links WHERE service=? AND player=?", {service, std::to_string(account.user_id)}).empty();
}
void Database::Link(const std::string& service, const std::string& outside, const Account& account) {
    Run("INSERT OR REPLACE INTO links VALUES(?, ?, ?)", {service, outside, std::to_string(account.user_id)});
}
void Database::Unlink(const std::string& service, const Account& account) {
    Run("DELETE FROM links WHERE service=? AND player=?", {service, std::to_string(account.user_id)});
}

std::string Database::Load(const std::string& kind, const std::string& name) {
    const Row row = Run("SELECT json FROM shared WHERE kind=? AND name=?", {kind, name});
    return row.empty() ? "" : row[0];
}
std::vector<std::string> Database::LoadAll(const std::string& kind) {
    std::vector<std::string> all;
    for (Row& row : RunAll("SELECT json FROM shared WHERE kind=? ORDER BY rowid", {kind}))
        all.push_back(std::move(row[0]));
    return all;
}
void Database::Store(const std::string& kind, const std::string& name, const std::string& json) {
    Run("INSERT INTO shared VALUES(?, ?, ?) ON CONFLICT DO UPDATE SET json=excluded.json", {kind, name, json});
}
void Database::Remove(const std::string& kind, const std::string& name) {
    Run("DELETE FROM shared WHERE kind=? AND name=?", {kind, name});
}

bool Database::HasReceipt(const Account& account, const std::string& transaction) {
    return !transaction.empty() && !Run("SELECT 1 FROM receipts WHERE player=? AND instr(receipt, ?)",
                                        {std::to_string(account.user_id), transaction})
                                        .empty();
}
void Database::StoreReceipt(const Account& account, const std::string& receipt) {
    Run("INSERT OR IGNORE INTO receipts VALUES(?, ?)", {std::to_string(account.user_id), receipt});
}

}  // namespace zel
