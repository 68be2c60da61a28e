#include "database.h"

#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "app/util/words.h"
#include "data/player/saving.h"
#include "engine/base/log.h"
#include "engine/net/hash.h"
#include "engine/record/json.h"

namespace zel {

namespace {
struct Damaged : Error {
    using Error::Error;
};

// A part of the disk is gone, and not only full or busy.
bool IsUnreadable(sqlite3* file) {
    const int code = sqlite3_extended_errcode(file);
    return code == SQLITE_IOERR_READ || code == SQLITE_IOERR_CORRUPTFS;
}

// Nobody who changes one changes the other.
Account CopyOf(const Account& account) {
    Account copy = DeepCopy(account);
    copy.user_id = account.user_id;  // which isn't part of the record
    return copy;
}

// The last copy, and the one before it.
constexpr const char *kCopy = ".copy", *kOlderCopy = ".copy.before";

// The latter compares with the indexes, too: else a damaged device is unknown there, and its player begins anew, or a
// row can't be changed any more.
constexpr const char *kCheck = "PRAGMA quick_check(1)", *kCheckWithKeys = "PRAGMA integrity_check(1)";

// Accounts, saves and what players share have their sums beside them. One that doesn't fit tells of damage: so that it
// isn't its own, it stands there twice.
constexpr const char *kAccount = "account", *kSave = "save";
std::string Sum(const std::string& text) {
    const std::string sum = std::to_string(Crc32(text));
    return sum + sum;
}

// The file with what SQLite keeps beside it.
void MoveFiles(const std::string& from, const std::string& to) {
    std::error_code ignored;
    for (const char* end : {"", "-wal", "-shm"}) std::filesystem::rename(from + end, to + end, ignored);
}
void RemoveFiles(const std::string& path) {
    std::error_code ignored;
    for (const char* end : {"", "-wal", "-shm", "-journal"}) std::filesystem::remove(path + end, ignored);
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
            m_Copies = std::max(m_Database.Copies().first, 0);
        } catch (const Error&) {
        }
    }
    int Copies() const { return m_Copies; }  // -1: nothing can be read there
    bool IsSound() {
        try {
            if (m_Copies >= 0 && !std::exchange(m_IsChecked, true)) m_Database.CheckSound(), m_IsSound = true;
        } catch (const Error&) {
        }
        return m_IsSound;
    }
    Row Find(const char* sql, const Row& values) {  // none if it isn't whole
        try {
            if (const Row row = m_Copies < 0 ? Row() : m_Database.Run(sql, values); !row.empty() && IsSound())
                return row;
        } catch (const Error&) {
        }
        return {};
    }
    Database& operator*() { return m_Database; }

  private:
    Database m_Database;
    int m_Copies = -1;
    bool m_IsChecked = false, m_IsSound = false;
};

Database::Database(const std::string& path, const std::function<void(const std::string&)>& tell) : m_Path(path) {
    if (path == ":memory:") {
        Open();
        return;
    }
    umask(077);  // the records hold what opens the accounts
    std::error_code error;
    if (std::filesystem::is_directory(path, error)) throw Error(path + " is a folder; the players' file belongs there");
    const auto is_there = [&](const std::string& file) {
        return std::filesystem::file_size(file, error) > 0 && !error;
    };
    const bool has_copy = is_there(path + kCopy) || is_there(path + kOlderCopy);
    // A damaged copy tells nothing, not even its number.
    const auto is_newer = [&](const char* end) {
        Glance copy(path + end);
        return copy.Copies() > Copies().second && copy.IsSound();
    };
    std::string trouble = is_there(path) || !has_copy ? "" : "is missing";
    if (trouble.empty()) {
        // Whatever else goes wrong, such as a full disk, passes: the file stays, for it holds the latest.
        try {
            Open();
            CheckOrMend();
            // Each copy is counted in the file first. What it has lost of its journal brings back an older state.
            if (is_newer(kCopy) || is_newer(kOlderCopy)) trouble = "has lost its latest changes";
        } catch (const Damaged&) {
            trouble = "is damaged";
        }
    }
    if (!trouble.empty()) {
        sqlite3_close(std::exchange(m_Handle, nullptr));
        const std::string copy = path + (Glance(path + kCopy).IsSound() ? kCopy : kOlderCopy);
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
}

void Database::CheckSound() {
    if (const Row found = Run(kCheckWithKeys); found != Row{"ok"})
        throw Damaged("database: " + (found.empty() ? "no answer" : found[0]));
}

// What players are found by stands in their rows, in the indexes and in their accounts: two of them are right. What
// they share bears its name in its row and in the index, and its sum stands at the right one.
void Database::MendKeys() {
    Change change(*this);
    std::vector<Account> harmed;
    for (const Row& row : RunAll("SELECT id, account, udid, code, online_id FROM players NOT INDEXED")) {
        std::optional<Account> account = FromJson<Account>(row[1]);
        if (!account) continue;
        account->user_id = std::atoi(row[0].c_str());
        const auto is_harmed = [&](const char* column, const std::string& now, const std::string& own) {
            // Without the "+" a damaged neighbour would lead astray: so the whole index is looked through.
            const std::string find = fmt::format("SELECT id FROM players WHERE +{}=?", column);
            return now != own && Run(find.c_str(), {own}) == Row{row[0]};
        };
        if (is_harmed("udid", row[2], account->udid) || is_harmed("code", row[3], account->migration_code) ||
            is_harmed("online_id", row[4], account->online_id))
            harmed.push_back(*std::move(account));
    }
    const std::vector<Row> renamed = RunAll(
        "SELECT found.kind, found.name, own.rowid, own.json FROM shared AS found INDEXED BY sqlite_autoindex_shared_1 "
        "CROSS JOIN shared AS own ON own.rowid=found.rowid WHERE own.kind<>found.kind OR own.name<>found.name");
    Run("REINDEX");
    for (const Account& account : harmed) Store(account);
    for (const Row& row : renamed)
        if (SumOf(row[0], row[1]) == Sum(row[3]))
            Run("UPDATE shared SET kind=?, name=? WHERE rowid=?", {row[0], row[1], row[2]});
    change.Keep();
    LogWarning("{}: what its records are found by was damaged, and is mended", m_Path);
}
void Database::CheckOrMend() {
    try {
        return CheckSound();
    } catch (const Damaged&) {
        if (Run(kCheck) != Row{"ok"}) throw;
    }
    try {
        MendKeys();
    } catch (const Error& failure) {
        LogError("what records are found by can't be mended: {}", failure.what());
    }
    CheckSound();
}

std::string Database::SumOf(const std::string& kind, const std::string& name) {
    const Row row = Run("SELECT json FROM shared WHERE kind=? AND name=?", {"sums of " + kind, name});
    if (row.empty()) return "";
    const std::size_t half = row[0].size() / 2;
    return row[0].substr(0, half) == row[0].substr(half) ? row[0] : "";
}
void Database::StoreSum(const Text& text) {
    Run("INSERT OR REPLACE INTO shared VALUES(?, ?, ?)", {"sums of " + text.kind, text.name, Sum(text.json)});
}
bool Database::IsWhole(const Text& text) {
    const std::string sum = SumOf(text.kind, text.name);
    if (!sum.empty() && sum != Sum(text.json)) return false;
    if (text.kind == kAccount) return FromJson<Account>(text.json).has_value();
    if (!sum.empty()) return true;  // without reading it, which takes milliseconds; it may be a later game's, too
    return text.kind == kSave ? zel::IsWholeSave(text.json) : Run("SELECT json_valid(?)", {text.json}) == Row{"1"};
}

// The file's structure can be sound while a text in it isn't. Finds what that has harmed here, and gives it as it
// stands in the newest copy beside `path` that has it whole:
//   the account is damaged                               the copy's; the save stays
//   the save is damaged, and the copy has the same one   the copy's save; the account stays
//   the save is damaged, and the copy's is older         both, as they belong together
//   both are, and no copy has the save whole             the copy's account alone: without one nobody can play
std::vector<Database::Text> Database::FindLost(const std::string& path) {
    constexpr const char *kPlayer = "SELECT account, save FROM players WHERE id=?",
                         *kShared = "SELECT json FROM shared WHERE kind=? AND name=?";
    Glance copies[] = {Glance(path + kCopy), Glance(path + kOlderCopy)};
    std::vector<Text> lost;
    Change sums(*this);
    for (const Row& id : RunAll("SELECT id FROM players")) {
        const Row here = Run(kPlayer, id);
        const std::string sum = SumOf(kSave, id[0]);
        const bool has_account = IsWhole({kAccount, id[0], here[0]}), has_save = IsWhole({kSave, id[0], here[1]});
        if (has_save && sum.empty()) StoreSum({kSave, id[0], here[1]});  // an older server's
        const auto find = [&](bool with_save) {
            for (Glance& copy : copies) {
                const Row there = copy.Find(kPlayer, id);
                if (there.empty() || !(*copy).IsWhole({kAccount, id[0], there[0]})) continue;
                if (with_save && (there[1].empty() || !(*copy).IsWhole({kSave, id[0], there[1]}))) continue;
                if (with_save) lost.push_back({kSave, id[0], there[1]});
                if (!has_account || (with_save && Sum(there[1]) != sum)) lost.push_back({kAccount, id[0], there[0]});
                return true;
            }
            return false;
        };
        if (!has_save && find(true)) continue;
        if (!has_account) find(false);
    }
    for (const Row& row : RunAll("SELECT kind, name, json FROM shared WHERE kind NOT LIKE 'sums of %'")) {
        if (IsWhole({row[0], row[1], row[2]})) continue;
        for (Glance& copy : copies) {
            const Row there = copy.Find(kShared, {row[0], row[1]});
            if (there.empty() || !(*copy).IsWhole({row[0], row[1], there[0]})) continue;
            lost.push_back({row[0], row[1], there[0]});
            break;
        }
    }
    sums.Keep();
    return lost;
}

void Database::Restore(const std::vector<Text>& lost) {
    Change change(*this);
    for (const Text& text : lost) {
        if (text.kind == kSave) {
            Run("UPDATE players SET save=? WHERE id=?", {text.json, text.name});
            StoreSum(text);
        } else if (text.kind == kAccount) {
            // They may have moved to another device since.
            const Row now = Run("SELECT udid, online_id FROM players WHERE id=?", {text.name});
            Account account = FromJson<Account>(text.json).value();
            account.user_id = std::atoi(text.name.c_str());
            account.udid = now[0];
            account.online_id = now[1];
            Store(account);
        } else {
            Store(text.kind, text.name, text.json);
        }
    }
    change.Keep();
}

void Database::MendPlayers(const std::function<void(const std::string&)>& tell) {
    try {
        const std::vector<Text> lost = FindLost(m_Path);
        if (lost.empty()) return;
        const std::string broken = m_Path + ".broken";
        CopyInto(broken);
        Restore(lost);
        if (tell)
            tell(
                fmt::format("{} was damaged in places. Of its records, {} came back from its last copy; the old file "
                            "is kept as {}.",
                            m_Path, lost.size(), broken));
    } catch (const std::exception& failure) {  // all others can play
        LogError("damaged records stay as they are: {}", failure.what());
    }
}

// Half a copy would go on filling the disk, on which nobody could save any more.
void Database::CopyInto(const std::string& path) {
    RemoveFiles(path);
    try {
        Run("VACUUM INTO ?", {path});
    } catch (const Error&) {
        RemoveFiles(path);
        throw;
    }
}

// No check sees damage to the number, which could bring back an older state: so it stands there twice.
std::pair<int, int> Database::Copies() {
    const int copies = std::atoi(Run("PRAGMA user_version").at(0).c_str());
    const int again = std::atoi(Run("PRAGMA application_id").at(0).c_str());
    return std::minmax({copies, again ? again : copies});  // older files have it once
}
bool Database::CountCopy() {
    m_Counted = sqlite3_total_changes(m_Handle);
    if (m_Counted == m_Copied && !m_HasStumbled) return false;
    try {
        Change change(*this);
        const int copies = Copies().second + 1;
        for (const char* place : {"user_version", "application_id"})
            Run(fmt::format("PRAGMA {}={}", place, copies).c_str());
        change.Keep();
    } catch (const Error& failure) {
        LogError("no copy of the players' records: {}", failure.what());
    }
    m_HasStumbled = false;  // also over this
    return true;
}

void Database::KeepCopy() {
    if (m_Path == ":memory:") return;
    const std::string copy = m_Path + kCopy, unfinished = copy + ".new";
    std::error_code error;
    bool is_checked = false;
    try {
        if (std::filesystem::file_size(m_Path, error) == 0 || error == std::errc::no_such_file_or_directory)
            throw Damaged("the file is gone");
        Glance file(m_Path);
        (*file).CheckOrMend();  // a damaged file must not replace its good copy
        is_checked = true;
        const bool has_last = Glance(copy).IsSound();
        if (has_last && (*file).Copies().second < Glance(copy).Copies()) throw Error("the last one is newer");
        (*file).CopyInto(unfinished);
        Glance made(unfinished);
        (*made).Run("PRAGMA journal_mode=MEMORY");  // whoever is killed here leaves none for the next one
        const std::vector<Text> lost = (*made).FindLost(m_Path);
        (*made).Restore(lost);
        if (!lost.empty())
            LogError(
                "{} has {} damaged records. What isn't whole in memory, either, comes back from its copy when the "
                "server starts anew.",
                m_Path, lost.size());
        m_Harmed = lost;
        if (has_last) std::filesystem::rename(copy, m_Path + kOlderCopy, error);
        std::filesystem::rename(unfinished, copy, error);
        if (error) throw Error(error.message());
        m_Copied = m_Counted;
    } catch (const std::exception& failure) {
        RemoveFiles(unfinished);
        LogError("no copy of the players' records: {}", failure.what());
        const bool is_damaged = !is_checked && dynamic_cast<const Damaged*>(&failure);
        if (is_damaged && (Glance(copy).IsSound() || Glance(m_Path + kOlderCopy).IsSound()))
            throw Error(m_Path + " was damaged while the server ran, which has to begin anew.");
    }
}

// Rows of the same length are written only where they differ from what is in memory: so each gets another one first.
void Database::WriteAnew() {
    const std::vector<Text> harmed = std::exchange(m_Harmed, {});
    if (harmed.empty()) return;
    const std::lock_guard lock(m_Lock);
    try {
        Change change(*this);
        for (const Text& text : harmed) {
            if (text.kind != kAccount && text.kind != kSave) {
                const std::string json = Load(text.kind, text.name);
                if (!IsWhole({text.kind, text.name, json})) continue;
                Run("UPDATE shared SET json='' WHERE kind=? AND name=?", {text.kind, text.name});
                Store(text.kind, text.name, json);
                continue;
            }
            const Row row = Run("SELECT save FROM players WHERE id=?", {text.name});
            const std::optional<Account> account = FindByNumber(std::atoi(text.name.c_str()));
            if (row.empty() || !account || !IsWhole({kSave, text.name, row[0]})) continue;
            Run("UPDATE players SET account='', save=NULL WHERE id=?", {text.name});
            Run("UPDATE players SET save=? WHERE id=?", {row[0], text.name});
            StoreSum({kSave, text.name, row[0]});
            Store(*account);
        }
        change.Keep();
    } catch (const Error& failure) {
        LogError("damaged records stay as they are: {}", failure.what());
    }
}

void Database::Open() {
    if (sqlite3_open(m_Path.c_str(), &m_Handle) != SQLITE_OK) {
        const std::string reason = fmt::format("{} can't be opened: {}", m_Path, sqlite3_errmsg(m_Handle));
        if (IsUnreadable(m_Handle)) throw Damaged(reason);
        throw Error(reason);
    }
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
    // Whatever else changes a text, such as an older server, thereby deletes its sum.
    const std::tuple<const char*, const char*, const char*> kChanges[] = {
        {"UPDATE OF account ON players", "'account'", "old.id"},
        {"UPDATE OF save ON players", "'save'", "old.id"},
        {"UPDATE ON shared", "old.kind", "old.name"},
        {"DELETE ON shared", "old.kind", "old.name"}};
    for (const auto& [change, kind, name] : kChanges) {
        const std::string trigger = fmt::format("\"sums after {}\"", change);
        const std::string sql = fmt::format(
            "CREATE TRIGGER {} AFTER {} BEGIN DELETE FROM shared WHERE kind='sums of '||{} AND name={}||''; END",
            trigger, change, kind, name);
        // One with a wrong letter would refuse each change, of all players.
        if (!Run("SELECT 1 FROM sqlite_master WHERE sql=?", {sql}).empty()) continue;
        Run(("DROP TRIGGER IF EXISTS " + trigger).c_str());
        Run(sql.c_str());
    }
    // As they were kept before, when they could be another save's, or have a wrong digit.
    Run("DELETE FROM shared WHERE kind='save_sum' OR kind GLOB 'sum of *'");
    // Where a wrong letter has given a column another name, nothing could be found.
    Run("SELECT id, players.udid, code, online_id, account, save, service, outside, kind, name, json, receipt, "
        "request, answer, called FROM players, links, shared, receipts, answers LIMIT 0");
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
        // As the statements are sound, an error in one is a wrong letter in what the file tells of its tables.
        if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR || IsUnreadable(m_Handle)) {
            m_HasStumbled = true;
            throw Damaged("database: " + reason);
        }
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
    const Row row = Run("SELECT account, udid, code, online_id FROM players WHERE id=?", {std::to_string(user_id)});
    std::optional<Account> account = row.empty() ? std::nullopt : FromJson<Account>(row[0]);
    if (!account) return nullptr;
    account->user_id = user_id;
    // What the account itself has wrong of these would cost its player all when it is stored.
    account->udid = row[1], account->migration_code = row[2], account->online_id = row[3];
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
    const std::string id = std::to_string(account.user_id), json = ToJson(account);
    Run("UPDATE players SET udid=?, code=?, online_id=?, account=? WHERE id=?",
        {account.udid, account.migration_code, account.online_id, json, id});
    if (sqlite3_changes(m_Handle) == 0) return;  // it was removed
    StoreSum({kAccount, id, json});
    m_StoredPlayers.push_back(account.user_id);
    m_Known[account.user_id] = Make<const Account>(CopyOf(account));
}
void Database::Remove(const Account& account) {
    const std::lock_guard lock(m_Lock);
    Run("DELETE FROM players WHERE id=?", {std::to_string(account.user_id)});
    Run("DELETE FROM links WHERE player=?", {std::to_string(account.user_id)});
    Run("DELETE FROM answers WHERE player=?", {std::to_string(account.user_id)});
    Run("DELETE FROM shared WHERE kind IN ('sums of account', 'sums of save') AND name=?",
        {std::to_string(account.user_id)});
    m_StoredPlayers.push_back(account.user_id);
    m_Known.erase(account.user_id);
}

std::optional<Database::Told> Database::FindAnswer(const std::string& request, const Account& account) {
    // Whoever has moved to another device asks from there; whoever had no account yet is known by the device.
    Row row = Run("SELECT answer, called FROM answers WHERE request=? AND (player=? OR udid=?)",
                  {request, account.user_id ? std::to_string(account.user_id) : "", account.udid});
    return row.empty() ? std::nullopt : std::optional(Told{std::move(row[0]), std::move(row[1])});
}
void Database::StoreAnswer(const std::string& request, const Account& account, const Told& told) {
    constexpr const char* kKept = "200";  // more than anybody does before the program tries again or starts anew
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
bool Database::IsWholeSave(const Account& account, const std::string& loaded) {
    return IsWhole({kSave, std::to_string(account.user_id), loaded});
}
void Database::StoreSave(const Account& account, const std::string& json) {
    if (!zel::IsWholeSave(json)) throw Error("a save that isn't whole");  // it would shut its player out
    const std::string id = std::to_string(account.user_id);
    Run("UPDATE players SET save=? WHERE id=?", {json, id});
    StoreSum({kSave, id, json});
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
    StoreSum({kind, name, json});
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
