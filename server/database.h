// The players' records. What Store has returned from is on the disk, and nobody but the owner of this machine's account
// reads it. A checked copy lies beside the file: whatever happens to the one, the other brings the players back.
#pragma once

#include <functional>
#include <mutex>
#include <optional>

#include "account.h"

struct sqlite3;

namespace zel {

struct StoreReceipt;

class Database {
  public:
    // ":memory:" for one that ends with the program. What had to be mended is told to `tell`, in words for the player.
    explicit Database(const std::string& path, const std::function<void(const std::string&)>& tell = {});
    ~Database();

    std::optional<Account> FindByDevice(const std::string& udid);
    std::optional<Account> FindByCode(const std::string& code);  // of a move to another device
    std::optional<Account> FindByOnlineId(const std::string& online_id);
    std::optional<Account> FindByNumber(int user_id);
    std::vector<Account> Everyone();
    Account Create(const std::string& udid);
    void Store(const Account& account);
    void Remove(const Account& account);

    std::string LoadSave(const Account& account);
    void StoreSave(const Account& account, const std::string& json);

    // Accounts at outside services. Each is linked to one player, and a player to one of each service.
    int LinkedTo(const std::string& service, const std::string& outside);  // 0: to nobody
    bool IsLinked(const std::string& service, const Account& account);
    void Link(const std::string& service, const std::string& outside, const Account& account);
    void Unlink(const std::string& service, const Account& account);

    // Whatever several players share, by kind and name, as JSON; empty when there is none.
    std::string Load(const std::string& kind, const std::string& name);
    std::vector<std::string> LoadAll(const std::string& kind);
    void Store(const std::string& kind, const std::string& name, const std::string& json);
    void Remove(const std::string& kind, const std::string& name);

    // Receipts of purchases. Each holds the number of its transaction.
    bool HasReceipt(const Account& account, const std::string& transaction);
    void StoreReceipt(const Account& account, const std::string& receipt);

    // What changes while one exists is kept together by Keep, or else not at all.
    class Change {
      public:
        explicit Change(Database& database) : m_Database(database) { m_Database.Run("BEGIN"); }
        ~Change();
        void Keep();

      private:
        Database& m_Database;
        bool m_IsKept = false;
    };

    void KeepCopy();  // now; the first one is made when the file is opened

  private:
    void Open();
    void CheckSound();  // throws what is wrong
    std::optional<Account> Find(const char* column, const std::string& value);
    using Row = std::vector<std::string>;
    static Account Read(const Row& row);
    // Runs one statement with its texts bound, and gives the rows, or the first one.
    std::vector<Row> RunAll(const char* sql, const std::vector<std::string>& values = {});
    Row Run(const char* sql, const std::vector<std::string>& values = {});

    std::string m_Path;
    sqlite3* m_Handle = nullptr;
};

}  // namespace zel
