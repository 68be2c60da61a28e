#include "database.h"

#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "app/util/words.h"
#include "engine/base/log.h"
#include "engine/record/json.h"

namespace zel {

namespace {
struct Damaged : Error {
    using Error::Error;
};

// Nobody who changes one changes the other.
Account CopyOf(const Account& account) {
    Account copy = DeepCopy(account);
    copy.user_id = account.user_id;  // which isn't part of the record
    return copy;
}

// The last copy, and the one before it.
constexpr const char *kCopy = ".copy", *kOlderCopy = ".copy.before";

// The file with what SQLite keeps beside it.
void MoveFiles(const std::string& from, const std::string& to) {
    std::error_code ignored;
    for (const char* end : {"", "-wal", "-shm"}) std::filesystem::rename(from + end, to + end, ignored);
}
}  // namespace

// Whoever only looks at a file: whether it is whole, and how many copies were made before it.
class Database::Glance {
  public:
    explicit Glance(const std::string& path) {
        std::error_code error;
        if (std::filesystem::file_size(path, error) == 0 || error) return;
        m_Database.m_Path = path;
        if (sqlite3_open_v2(path.c_str(), &m_Database.m_Handle, SQLITE_OPEN_READWRITE, nullptr) != SQLITE_OK) return;
        sqlite3_busy_timeout(m_Database.m_Handle, 5000);
        try {
            m_Copies = m_Database.Copies();
        } catch (const Error&) {
        }
    }
    int Copies() const { return m_Copies; }  // -1: nothing can be read there
    bool IsSound() {
        try {
            if (m_Copies >= 0) m_Database.CheckSound();
            return m_Copies >= 0;
        } catch (const Error&) {
            return false;
        }
    }
    Database& operator*() { return m_Database; }

  private:
    Database m_Database;
    int m_Copies = -1;
};

Database::Database(const std::string& path, const std::function<void(const std::string&)>& tell) : m_Path(path) {
    if (path == ":memory:") {
        Open();
        return;
    }
    umask(077);  // the records hold what opens the accounts
    std::error_code error;
    if (std::filesystem::is_directory(path, error)) throw Error(path + " is a folder; the players' file belongs there");
    // A damaged copy tells nothing, not even its number.
    const std::string copy = path + (Glance(path + kCopy).IsSound() ? kCopy : kOlderCopy);
    const int copies = Glance(copy).Copies();
    const auto is_there = [&](const std::string& file) {
        return std::filesystem::file_size(file, error) > 0 && !error;
    };
    const bool has_copy = is_there(path + kCopy) || is_there(path + kOlderCopy);
    std::string trouble = is_there(path) || !has_copy ? "" : "is missing";
    if (trouble.empty()) {
        // Whatever else goes wrong, such as a full disk, passes: the file stays, for it holds the latest.
        try {
            Open();
            CheckSound();
            // Each copy is counted in the file first. What it has lost of its journal brings back an older state.
            if (Copies() < copies) trouble = "has lost its latest changes";
        } catch (const Damaged&) {
            trouble = "is damaged";
        }
    }
    if (!trouble.empty()) {
        sqlite3_close(std::exchange(m_Handle, nullptr));
        if (!Glance(copy).IsSound())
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
    MendPlayers(tell);
    for (const char* end : {"", "-wal", "-shm"}) chmod((path + end).c_str(), 0600);
    CountCopy();
    KeepCopy();
}

void Database::CheckSound() {
    // The second compares with the indexes, too: else a damaged device is unknown there, and its player begins anew.
    for (const char* check : {"PRAGMA quick_check(1)", "PRAGMA integrity_check(players)"})
        if (const Row found = Run(check); found != Row{"ok"})
            throw Damaged("database: " + (found.empty() ? "no answer" : found[0]));
}

// The file's structure can be sound while a text in it isn't.
std::optional<Database::Player> Database::WholePlayer(int id) {
    Row row = Run("SELECT account, save FROM players WHERE id=? AND ifnull(json_valid(save), 1)", {std::to_string(id)});
    std::optional<Account> account = row.empty() ? std::nullopt : FromJson<Account>(row[0]);
    if (!account) return {};
    account->user_id = id;
    return Player{*std::move(account), std::move(row[1])};
}
// Those who are damaged here, as the newest copy has them that has them whole.
std::vector<Database::Player> Database::LostPlayers() {
    std::vector<int> damaged;
    for (const Row& row : RunAll("SELECT id, account, ifnull(json_valid(save), 1) FROM players"))
        if (row[2] == "0" || !FromJson<Account>(row[1])) damaged.push_back(std::atoi(row[0].c_str()));
    std::vector<Player> lost;
    for (const char* end : {kCopy, kOlderCopy}) {
        if (damaged.empty()) break;
        Glance copy(m_Path + end);
        if (!copy.IsSound()) continue;
        std::erase_if(damaged, [&](int id) {
            std::optional<Player> whole = (*copy).WholePlayer(id);
            if (whole) lost.push_back(*std::move(whole));
            return whole.has_value();
        });
    }
    return lost;
}

void Database::MendPlayers(const std::function<void(const std::string&)>& tell) {
    try {
        const std::vector<Player> lost = LostPlayers();
        if (lost.empty()) return;
        const std::string broken = m_Path + ".broken";
        for (const char* end : {"", "-wal", "-shm"}) std::filesystem::remove(broken + end);
        Run("VACUUM INTO ?", {broken});
        Change change(*this);
        for (auto [account, save] : lost) {
            // They may have moved to another device since.
            const Row now = Run("SELECT udid, online_id FROM players WHERE id=?", {std::to_string(account.user_id)});
            account.udid = now[0];
            account.online_id = now[1];
            Store(account);
            StoreSave(account, save);
        }
        change.Keep();
        if (tell)
            tell(
                fmt::format("{} had damaged records. {} of its players are back as they were in its last copy; the old "
                            "file is kept as {}.",
                            m_Path, lost.size(), broken));
    } catch (const std::exception& failure) {  // all others can play
        LogError("damaged players stay as they are: {}", failure.what());
    }
}

int Database::Copies() { return std::atoi(Run("PRAGMA user_version").at(0).c_str()); }
void Database::CountCopy() {
    try {
        Run(fmt::format("PRAGMA user_version={}", Copies() + 1).c_str());
    } catch (const Error& failure) {
        LogError("no copy of the players' records: {}", failure.what());
    }
}

void Database::KeepCopy() const {
    if (m_Path == ":memory:") return;
    const std::string copy = m_Path + kCopy, unfinished = copy + ".new";
    std::error_code error;
    std::filesystem::remove(unfinished, error);
    try {
        Glance file(m_Path);
        (*file).CheckSound();  // a damaged file must not replace its good copy
        if (!(*file).LostPlayers().empty()) throw Error("the last one has players whole who are damaged now");
        const bool has_last = Glance(copy).IsSound();
        if (has_last && file.Copies() < Glance(copy).Copies()) throw Error("the last one is newer");
        (*file).Run("VACUUM INTO ?", {unfinished});
        if (has_last) std::filesystem::rename(copy, m_Path + kOlderCopy, error);
        std::filesystem::rename(unfinished, copy, error);
        if (error) throw Error(error.message());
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
                            "UNIQUE(player, receipt))",
                            "CREATE TABLE IF NOT EXISTS answers(request TEXT UNIQUE, player INTEGER, udid TEXT, "
                            "answer TEXT, called TEXT)",
                            "CREATE INDEX IF NOT EXISTS answers_of_player ON answers(player)"})
        Run(sql);
}
Database::~Database() { sqlite3_close(m_Handle); }

Database::Change::Change(Database& database)
    : m_Database(database), m_Before(sqlite3_total_changes(database.m_Handle)) {
    m_Database.Run("BEGIN");
    m_Database.m_StoredPlayers.clear();
    m_Database.m_StoredKinds.clear();
}
Database::Change::~Change() {
    if (m_IsKept) return;
    const std::lock_guard lock(m_Database.m_Lock);
    sqlite3_exec(m_Database.m_Handle, "ROLLBACK", nullptr, nullptr, nullptr);
    for (const int player : m_Database.m_StoredPlayers) m_Database.m_Known.erase(player);
    for (const std::string& kind : m_Database.m_StoredKinds) m_Database.m_Shared.erase(kind);
    m_Database.m_KnowsAll &= m_Database.m_StoredPlayers.empty();
}
bool Database::Change::HasChanged() const { return sqlite3_total_changes(m_Database.m_Handle) != m_Before; }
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

Ptr<const Account> Database::Look(int user_id) {
    const std::lock_guard lock(m_Lock);
    if (const auto known = m_Known.find(user_id); known != m_Known.end()) return known->second;
    const Row row = Run("SELECT account FROM players WHERE id=?", {std::to_string(user_id)});
    std::optional<Account> account = row.empty() ? std::nullopt : FromJson<Account>(row[0]);
    if (!account) return nullptr;
    account->user_id = user_id;
    return m_Known[user_id] = Make<const Account>(*std::move(account));
}

std::optional<Account> Database::Find(const char* column, const std::string& value) {
    if (value.empty()) return {};
    const Row row = Run(fmt::format("SELECT id FROM players WHERE {}=?", column).c_str(), {value});
    if (row.empty()) return {};
    std::optional<Account> found = FindByNumber(std::atoi(row[0].c_str()));
    if (!found) throw Error(fmt::format("player {} can't be read", row[0]));  // and mustn't begin anew
    return found;
}
std::optional<Account> Database::FindByDevice(const std::string& udid) { return Find("udid", udid); }
std::optional<Account> Database::FindByCode(const std::string& code) { return Find("code", TypedCode(code)); }
std::optional<Account> Database::FindByOnlineId(const std::string& id) { return Find("online_id", TypedCode(id)); }
std::optional<Account> Database::FindByNumber(int id) {
    const Ptr<const Account> known = Look(id);
    return known ? std::optional(CopyOf(*known)) : std::nullopt;
}

std::vector<Ptr<const Account>> Database::All() {
    const std::lock_guard lock(m_Lock);
    if (!m_KnowsAll)
        for (const Row& row : RunAll("SELECT id FROM players")) Look(std::atoi(row[0].c_str()));
    m_KnowsAll = true;
    std::vector<Ptr<const Account>> all;
    all.reserve(m_Known.size());
    for (const auto& [id, account] : m_Known) all.push_back(account);
    return all;
}

Account Database::Create(const std::string& udid) {
    const std::lock_guard lock(m_Lock);
    Account account;
    account.udid = udid;
    Run("INSERT INTO players(udid, account) VALUES(?, ?)", {udid, ToJson(account)});
    account.user_id = static_cast<int>(sqlite3_last_insert_rowid(m_Handle));
    m_StoredPlayers.push_back(account.user_id);
    m_Known[account.user_id] = Make<const Account>(account);
    return account;
}
void Database::Store(const Account& account) {
    const std::lock_guard lock(m_Lock);
    Run("UPDATE players SET udid=?, code=?, online_id=?, account=? WHERE id=?",
        {account.udid, account.migration_code, account.online_id, ToJson(account), std::to_string(account.user_id)});
    if (sqlite3_changes(m_Handle) == 0) return;  // it was removed
    m_StoredPlayers.push_back(account.user_id);
    m_Known[account.user_id] = Make<const Account>(CopyOf(account));
}
void Database::Remove(const Account& account) {
    const std::lock_guard lock(m_Lock);
    Run("DELETE FROM players WHERE id=?", {std::to_string(account.user_id)});
    Run("DELETE FROM links WHERE player=?", {std::to_string(account.user_id)});
    Run("DELETE FROM answers WHERE player=?", {std::to_string(account.user_id)});
    m_StoredPlayers.push_back(account.user_id);
    m_Known.erase(account.user_id);
}

std::optional<Database::Told> Database::FindAnswer(const std::string& request, const Account& account) {
    // Who has moved to another device asks from there; who had no account yet is known by the device.
    Row row = Run("SELECT answer, called FROM answers WHERE request=? AND (player=? OR udid=?)",
                  {request, account.user_id ? std::to_string(account.user_id) : "", account.udid});
    return row.empty() ? std::nullopt : std::optional(Told{std::move(row[0]), std::move(row[1])});
}
void Database::StoreAnswer(const std::string& request, const Account& account, const Told& told) {
    constexpr const char* kKept = "1000";  // more than anybody does before the program tries again or starts anew
    const std::string player = std::to_string(account.user_id);
    Run("INSERT OR REPLACE INTO answers VALUES(?, ?, ?, ?, ?)",
        {request, player, account.udid, told.answer, told.called});
    Run("DELETE FROM answers WHERE rowid IN "
        "(SELECT rowid FROM answers WHERE player=? ORDER BY rowid DESC LIMIT -1 OFFSET ?)",
        {player, kKept});
}

std::string Database::LoadSave(const Account& account) {
    const auto row = Run("SELECT save FROM players WHERE id=?", {std::to_string(account.user_id)});
    return row.empty() ? "" : row[0];
}
void Database::StoreSave(const Account& account, const std::string& json) {
    // It would count as damaged, and nobody's records would be copied any more.
    if (Run("SELECT json_valid(?)", {json}) == Row{"0"}) throw Error("a save that isn't whole");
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

std::vector<Database::Shared>& Database::OfKind(const std::string& kind) {
    const auto [place, is_new] = m_Shared.try_emplace(kind);
    if (is_new)
        for (Row& row : RunAll("SELECT name, json FROM shared WHERE kind=? ORDER BY rowid", {kind}))
            place->second.push_back({std::move(row[0]), std::move(row[1]), nullptr});
    return place->second;
}
std::string Database::Load(const std::string& kind, const std::string& name) {
    const std::lock_guard lock(m_Lock);
    const std::vector<Shared>& all = OfKind(kind);
    const auto it = std::ranges::find(all, name, &Shared::name);
    return it == all.end() ? "" : it->json;
}
void Database::Store(const std::string& kind, const std::string& name, const std::string& json) {
    const std::lock_guard lock(m_Lock);
    Run("INSERT INTO shared VALUES(?, ?, ?) ON CONFLICT DO UPDATE SET json=excluded.json", {kind, name, json});
    m_StoredKinds.push_back(kind);
    std::vector<Shared>& all = OfKind(kind);
    const auto it = std::ranges::find(all, name, &Shared::name);
    (it == all.end() ? all.emplace_back() : *it) = {name, json, nullptr};
}
void Database::Remove(const std::string& kind, const std::string& name) {
    const std::lock_guard lock(m_Lock);
    Run("DELETE FROM shared WHERE kind=? AND name=?", {kind, name});
    m_StoredKinds.push_back(kind);
    std::erase_if(OfKind(kind), [&](const Shared& each) { return each.name == name; });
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
