// The players' records. What Store has returned from is on the disk, and nobody but the owner of this machine's account
// reads it. A checked copy lies beside the file: whatever happens to the one, the other brings the players back.
#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <ranges>

#include "account.h"

struct sqlite3;

namespace zel {

struct StoreReceipt;

// Records to look at, without copies of them:  for (const Account& each : people) …
struct LookAt {
    template <class Record>
    const Record& operator()(const Ptr<const Record>& record) const {
        return *record;
    }
};
template <class Record>
auto LooksAt(std::vector<Ptr<const Record>> all) {
    return std::move(all) | std::views::transform(LookAt());
}
using People = decltype(LooksAt(std::vector<Ptr<const Account>>()));

class Database {
  public:
    // ":memory:" for one that ends with the program. What had to be mended is told to `tell`, in words for the player.
    explicit Database(const std::string& path, const std::function<void(const std::string&)>& tell = {});
    ~Database();

    // Accounts that were read once stay in memory. Who finds one gets a copy to change, and stores that.
    std::optional<Account> FindByDevice(const std::string& udid);
    std::optional<Account> FindByCode(const std::string& code);  // of a move to another device
    std::optional<Account> FindByOnlineId(const std::string& online_id);
    std::optional<Account> FindByNumber(int user_id);
    Ptr<const Account> Look(int user_id);  // without a copy; null: there is none, or it can't be read
    std::vector<Ptr<const Account>> All();
    People Everyone() { return LooksAt(All()); }
    Account Create(const std::string& udid);
    void Store(const Account& account);
    void Remove(const Account& account);

    std::string LoadSave(const Account& account);
    void StoreSave(const Account& account, const std::string& json);
    bool IsWholeSave(const Account& account, const std::string& loaded);  // false: it was damaged in the file

    // Accounts at outside services. Each is linked to one player, and a player to one of each service.
    int LinkedTo(const std::string& service, const std::string& outside);  // 0: to nobody
    bool IsLinked(const std::string& service, const Account& account);
    void Link(const std::string& service, const std::string& outside, const Account& account);
    void Unlink(const std::string& service, const Account& account);

    // Whatever several players share, by kind and name, as JSON; empty when there is none.
    std::string Load(const std::string& kind, const std::string& name);
    // The same as records to look at, each read from its text once. What can't be read is left out.
    template <class Record>
    std::vector<Ptr<const Record>> ReadAll(const std::string& kind) {
        const std::lock_guard lock(m_Lock);
        std::vector<Ptr<const Record>> records;
        for (Shared& each : OfKind(kind)) {
            if (!each.read)
                if (auto record = FromJson<Record>(each.json))
                    each.read = std::make_shared<const Record>(*std::move(record));
            if (each.read) records.push_back(std::static_pointer_cast<const Record>(each.read));
        }
        return records;
    }
    void Store(const std::string& kind, const std::string& name, const std::string& json);
    void Remove(const std::string& kind, const std::string& name);

    // Receipts of purchases. Each holds the number of its transaction.
    bool HasReceipt(const Account& account, const std::string& transaction);
    void StoreReceipt(const Account& account, const std::string& receipt);

    // What changes while one exists is kept together by Keep, or else not at all.
    class Change {
      public:
        explicit Change(Database& database);
        ~Change();
        bool HasChanged() const;  // anything yet
        void Keep();

      private:
        Database& m_Database;
        int m_Before;
        bool m_IsKept = false;
    };

    // What a request was answered, so that the same one gets the same answer again: the last ones that changed
    // something.
    struct Told {
        std::string answer, called;  // the latter: its actions, each in a line
    };
    std::optional<Told> FindAnswer(const std::string& request, const Account& account);
    void StoreAnswer(const std::string& request, const Account& account, const Told& told);

    // Each copy is counted first, between two changes; the copying itself has a connection of its own, and nobody needs
    // to wait for it.
    bool CountCopy();  // false: nothing has changed since the last one
    // Throws when the file is damaged but has a copy: whatever is stored there from now on would be lost. Who opens it
    // anew returns to the copy, and games that are running bring their latest.
    void KeepCopy();
    void WriteAnew();  // what that has found damaged in the file, and is still whole in memory
    bool HasStumbled() const { return m_HasStumbled; }  // over damage, since a copy was counted last

  private:
    using Row = std::vector<std::string>;
    struct Text {
        std::string kind, name, json;  // players' own are named by their numbers
    };
    class Glance;
    Database() = default;
    struct Shared {
        std::string name, json;
        std::shared_ptr<const void> read;
    };
    void Open();
    void CheckSound();  // throws what is wrong
    void MendKeys();
    void CheckOrMend();
    std::string SumOf(const std::string& kind, const std::string& name);  // empty: none is kept
    void StoreSum(const Text& text);
    bool IsWhole(const Text& text);
    std::vector<Text> FindLost(const std::string& path);
    void Restore(const std::vector<Text>& lost);
    void MendPlayers(const std::function<void(const std::string&)>& tell);
    void CopyInto(const std::string& path);
    std::pair<int, int> Copies();  // that were made so far: at least, and at most
    std::optional<Account> Find(const char* column, const std::string& value);
    std::vector<Shared>& OfKind(const std::string& kind);
    // Runs one statement with its texts bound, and gives the rows, or the first one.
    std::vector<Row> RunAll(const char* sql, const std::vector<std::string>& values = {});
    Row Run(const char* sql, const std::vector<std::string>& values = {});

    std::string m_Path;
    sqlite3* m_Handle = nullptr;
    int m_Counted = -1, m_Copied = -1;  // changes up to the copy that was begun last, and to the last one
    std::vector<Text> m_Harmed;         // found by the last copy
    std::atomic<bool> m_HasStumbled = false;
    std::recursive_mutex m_Lock;  // of what is in memory
    std::map<int, Ptr<const Account>> m_Known;
    bool m_KnowsAll = false;
    std::map<std::string, std::vector<Shared>> m_Shared;  // by kind, each in the order of its making
    // What the present change has stored: taken back, it is read again.
    std::vector<int> m_StoredPlayers;
    std::vector<std::string> m_StoredKinds;
};

}  // namespace zel
