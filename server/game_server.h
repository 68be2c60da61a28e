// The game server: players' accounts and saves, daily gifts, news, packs and pictures, for the games on this machine.
#pragma once

#include <charconv>
#include <set>

#include "content.h"
#include "database.h"
#include "http_server.h"
#include "net/messages/request.h"
#include "packs.h"

namespace zel {

class Player;

// Ends an action with one of the refusals that the game knows.
struct Rejection {
    std::string header;  // "MAINTENANCE", "NOUSER" …
    std::string message;
};

// Of a text from outside: 0 when it begins with none, or with one that no int can hold.
inline int LeadingNumber(std::string_view text) {
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

class GameServer {
  public:
    // Throws when the database or the port can't be had.
    GameServer(const std::string& database, int port, const std::function<void(const std::string&)>& tell = {},
               bool any_port = false);

    std::string Url() const { return m_Http.Url(); }  // on this machine
    int Port() const { return m_Http.Port(); }

    // Changes the next answers to requests whose path or action contains a text.
    struct Fault {
        std::string where;
        std::function<void(WebResponse&)> change;
        int times = 1;  // -1: until it is mended
    };
    void Break(Fault fault);
    void Mend();  // what Break did

    // Hears of each action before it is done, with its data; a Rejection thrown here refuses it.
    std::function<void(std::string_view path, const std::string& json)> onAction;

    // Whoever changes players or content from outside does it between two requests.
    template <class F>
    auto Between(F&& work) {
        const std::lock_guard lock(m_Lock);
        return work();
    }

    void KeepCopy();  // of the players' records; throws when the server has to begin anew from the last one
    bool HasStumbled() const { return m_Database.HasStumbled(); }  // a copy tells whether the records are damaged

    ServerContent content;

    // True the first time in a request: what goes on by itself is brought up to date then, and looked at afterwards.
    bool IsDue(const std::string& what) { return m_Settled.insert(what).second; }

    // For actions.
    struct Call {
        GameServer& server;
        Account& account;             // what an action changes there is kept
        Texts data;                   // the values as texts
        std::string json;             // the same as sent
        std::string_view batch = {};  // all that was asked at once
        std::string Get(const std::string& key) const { return data.Get(key); }
        int Number(const std::string& key) const { return LeadingNumber(Get(key)); }
    };
    using Action = std::string (*)(Call&);  // gives the answer's JSON
    Database& Players() { return m_Database; }
    // For one that was damaged here. Games bring all they have to a server that has begun anew, and parts to others.
    void AskForWholeSaves();

    // Ways to accounts at outside services, while players are on them. Here the services are played by this server:
    // whoever uses the game's computer is signed in.
    struct Connection {
        std::string service, type, device;
        std::string outside;  // who signed in; empty until somebody has
        DateTime begun;
    };
    std::map<std::string, Connection> connections;

  private:
    void RenewResidents();
    WebResponse Answer(const WebRequest& request);
    std::string Serve(const WebRequest& request);
    std::string Batch(const WebRequest& request, Account& account);
    std::string Single(const WebRequest& request, Account& account);
    WebResponse Resource(const WebRequest& request) const;
    WebResponse Page(const WebRequest& request);
    bool SignIn(const std::string& connection, const std::string& outside);
    Account Player(const WebRequest& request);  // without a number when there is none
    void CheckVersion(const Call& call) const;
    static Action ActionFor(const Account& account, const std::string& path);

    std::mutex m_Lock;
    std::vector<Fault> m_Faults;
    std::vector<std::string> m_Called;  // the actions of the present request
    std::set<std::string> m_Settled;    // what it has brought up to date
    std::string m_Run;                  // games see when another one answers
    Database m_Database;
    const PackShelf& m_Packs = PackShelf::Get();
    HttpServer m_Http;  // last: it answers at once
};

// By path, in any case; null when there is none.
GameServer::Action FindAction(std::string_view path);

// Names of players: letters, digits and the like, as the game allows them, of 1 to 10 units.
bool IsValidName(const std::string& name);

}  // namespace zel
