/*
 * Answers everything that games and their web pages ask over HTTP, one request at a time under a
 * single lock. Answer sorts by the start of the path: files, pages, sign-in callbacks, and all
 * else to Serve. Serve loads the caller's account, runs one action or a batch of them on that
 * copy, and stores the account and the answer within one database change. A Rejection thrown
 * anywhere on the way leaves that change unkept and becomes an error the game can read. The names
 * of the called actions are gathered in m_Called, by which prepared faults find their requests.
 */
#include "game_server.h"

#include <unordered_set>

#include "data/defs/settings.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/net/cipher.h"
#include "engine/net/hash.h"
#include "events.h"
#include "net/messages/request.h"

namespace zel {

namespace {

// "1.10.2" is newer than "1.9".
std::vector<int> VersionOf(const std::string& text) {
    // Parts are compared as numbers from the left, 10 against 9 in the second place. When one list
    // runs out first, the shorter is the lower, so "1.9" comes before "1.9.0".
    std::vector<int> parts;
    for (const std::string_view part : Split(text, '.')) parts.push_back(LeadingNumber(part));
    return parts;
}

// What stands beside the data in one entry of a batch. The data itself is kept as raw text in the
// Call.
struct Chunk {
    RECORD(Chunk)
    std::string url, hash;
};
FIELDS(Chunk, url, hash)

}  // namespace

GameServer::GameServer(const std::string& database, int port, const std::function<void(const std::string&)>& tell,
                       bool any_port)
    : content(ServerContent::Read()),
      m_Run(NewUuid()),
      m_Database(database, tell),
      m_Http(
          port, [this](const WebRequest& request) { return Answer(request); }, any_port) {
    Between([this] { RenewResidents(); });
}

// Older files have them as they moved in then.
void GameServer::RenewResidents() {
    try {
        Database::Change change(m_Database);
        for (Account account : m_Database.Everyone())
            for (const Ptr<Account>& today : content.residents) {
                // Residents are matched by nickname, so one that is renamed in the content no
                // longer finds its stored account and keeps the old helpers and towers.
                if (!account.is_resident || account.nickname != today->nickname) continue;
                account.helpers = today->helpers;
                account.towers = today->towers;
                m_Database.Store(account);
            }
        // Kept only after the last account, so a failure in between leaves all residents as they
        // were, and the server starts all the same.
        change.Keep();
    } catch (const Error& failure) {
        LogError("residents stay as they were: {}", failure.what());
    }
}

void GameServer::KeepCopy() {
    // CountCopy decides whether a copy is wanted at all. The copying itself runs outside Between,
    // while the count before it and the writing after it run inside.
    if (!Between([this] { return m_Database.CountCopy(); })) return;
    m_Database.KeepCopy();
    Between([this] { m_Database.WriteAnew(); });
}

void GameServer::AskForWholeSaves() { m_Run = NewUuid(); }

void GameServer::Break(Fault fault) {
    const std::lock_guard lock(m_Lock);
    m_Faults.push_back(std::move(fault));
}

void GameServer::Mend() {
    const std::lock_guard lock(m_Lock);
    m_Faults.clear();
}

WebResponse GameServer::Answer(const WebRequest& request) {
    // Held until the response is finished, faults included. That is why m_Called and m_Settled can
    // be members although they belong to a single request.
    const std::lock_guard lock(m_Lock);
    WebResponse response;
    // Starts with the path itself; Batch adds the address of each entry, so a fault can also
    // strike an action inside a batch.
    m_Called.assign(1, request.path);
    try {
        if (request.path.starts_with("res/")) {
            const std::optional<std::string> drawn = DrawVoteResult(*this, request.path.substr(4));
            response = drawn ? WebResponse{.body = *drawn} : Resource(request);
        } else if (request.path.starts_with("WebViews/")) {
            response = Page(request);
        } else if (request.path.starts_with("Callbacks/")) {
            response.body = SignIn(request.Query("connect_id"), request.Query("user_id")) ? "OK" : "NG";
        } else {
            // Set before Serve, so that a refusal, too, goes out as JSON with the server's time.
            // SERVER_RUN comes after it and is missing from refusals.
            response.headers = {{"Content-Type", "application/json; charset=UTF-8"},
                                {"SERVER_TIME", DateTime::LocalNow().Text("yyyy/MM/dd HH:mm:ss")}};
            response.body = Serve(request);
            // The value changes with each start of the server and with AskForWholeSaves, so a game
            // can see that it is talking to another run.
            response.headers.Set("SERVER_RUN", m_Run);
        }
    } catch (const Rejection& refusal) {
        // The status stays untouched here: a refusal is told by this header and the body, not by
        // an HTTP error.
        response.headers.Set("APPERROR", refusal.header);
        JsonResChunkAppErrorInfo info;
        const bool is_unsaid = refusal.header == "BADVALIDATE" && refusal.message.empty();
        info.error = {refusal.header, is_unsaid ? "データが正しくありません" : refusal.message, ""};
        response.body = ToJson(info);
    } catch (const std::exception& error) {  // ends this request, and nobody else's
        LogError("{}: {}", request.path, error.what());
        response.status = 500;
    }
    for (auto it = m_Faults.begin(); it != m_Faults.end(); ++it) {
        const bool hit = std::any_of(m_Called.begin(), m_Called.end(),
                                     [&](const std::string& path) { return path.find(it->where) != path.npos; });
        if (!hit) continue;
        // Faults work on the finished response, after the action has been done and stored. So the
        // game can be made to miss an answer whose effects are real.
        it->change(response);
        // One fault at most strikes a request. The loop must end after the erase, which makes the
        // iterator invalid.
        if (--it->times == 0) m_Faults.erase(it);
        break;
    }
    return response;
}

Account GameServer::Player(const WebRequest& request) {
    const std::string* udid = request.headers.Find("login-udid");
    // Without a device the account stays blank; with an unknown one it is blank but for the udid.
    // ActionFor tells the two apart by this, as NOLOGIN and NOUSER.
    if (!udid || udid->empty()) return {};
    Account account = m_Database.FindByDevice(*udid).value_or(Account());
    account.udid = *udid;
    return account;
}

GameServer::Action GameServer::ActionFor(const Account& account, const std::string& path) {
    // Whoever has no account yet may ask how things stand, make one, bring one along, or tell what went wrong.
    static const std::unordered_set<std::string> kForNewcomers{"games/checkserver",
                                                               "games/register",
                                                               "games/regist",
                                                               "games/activitylog",
                                                               "customers/migrationinputfin",
                                                               "customers/userreset",
                                                               "customers/socialmigration",
                                                               "customers/socialmigrationconnectcheck2"};
    const Action action = FindAction(path);
    if (!action) throw Rejection{"ERROR", "unknown action " + path};
    // The names in the list are in small letters, so the path is lowered before the look-up; a new
    // entry with a capital would never be found.
    if (!account.user_id && !kForNewcomers.contains(Lower(path))) {
        if (account.udid.empty()) throw Rejection{"NOLOGIN", ""};
        throw Rejection{"NOUSER", "この端末にプレイヤーがいません\n引き継いだあとは、移った先の端末で遊べます"};
    }
    return action;
}

std::string GameServer::Serve(const WebRequest& request) {
    // Comes before anything is read or written, so during maintenance even an answer that is
    // already stored isn't given again.
    if (!content.maintenance.empty()) throw Rejection{"MAINTENANCE", content.maintenance};
    Database::Change change(m_Database);  // a request that is refused has done nothing
    m_Settled.clear();
    Account account = Player(request);
    // Whoever asks again hasn't heard the answer; what was done isn't done twice.
    const std::string* id = request.headers.Find("request-id");
    if (id && !account.udid.empty())
        if (const auto told = m_Database.FindAnswer(*id, account)) {
            const auto called = Split(told->called, '\n');
            // The names come back with the old answer, so that a fault meant for one of these
            // actions also strikes the repeated request.
            m_Called.assign(called.begin(), called.end());
            return told->answer;
        }
    // Its player has given up, and the request itself may still be on its way.
    if (id && account.user_id && request.headers.Find("withdraw")) {
        // An empty answer is laid down under the id. If the request itself arrives later,
        // FindAnswer finds this one and the action isn't run.
        m_Database.StoreAnswer(*id, account, {"{}", ""});
        change.Keep();
        return "{}";
    }
    const DateTime now = DateTime::LocalNow();
    // The difference is taken without its sign, so a clock that was set back counts too. Somebody
    // who only looks is thus written at most once in five minutes.
    const bool is_back = std::abs(now.SecondsSince(account.last_seen)) > 300;
    if (is_back) account.last_seen = now;
    // Taken after last_seen is set, so that coming back alone doesn't look like something done.
    // Actions needn't report their changes to the account; the two texts are compared afterwards.
    const std::string before = ToJson(account);
    TurnCalendar(content, now);
    std::string answer = request.path == "Games/request" ? Batch(request, account) : Single(request, account);
    // HasChanged is asked before the account is stored below, and covers what an action wrote
    // elsewhere, such as in another player's account.
    const bool is_changed = ToJson(account) != before, has_done = is_changed || change.HasChanged();
    // An action such as registering may have given the account its user_id just now; without one
    // there is nothing to store.
    if (account.user_id && (is_changed || is_back)) m_Database.Store(account);
    // What only looks may look again, and a save that comes again changes nothing.
    if (id && !account.udid.empty() && has_done && !request.path.starts_with("Games/save"))
        m_Database.StoreAnswer(*id, account, {answer, fmt::format("{}", fmt::join(m_Called, "\n"))});
    // Account, answer and whatever the actions wrote are kept together. Were the account kept
    // without the answer, a repeated request would be carried out twice.
    change.Keep();
    return answer;
}

void GameServer::CheckVersion(const Call& call) const {
    const std::string* version = call.data.Find("version");
    // A request that names no version passes.
    if (version && VersionOf(*version) < VersionOf(content.lowest_version)) throw Rejection{"OLDVERSION", ""};
}

std::string GameServer::Single(const WebRequest& request, Account& account) {
    const Action action = ActionFor(account, request.path);
    Call call{*this, account, {}, ""};
    // An action may be called without a body; it then finds json and data empty, and no version is
    // checked.
    if (!request.body.empty()) {
        const std::optional<std::string> body = DecipherText(request.body, Settings::Get().AesKey);
        if (!body) throw Rejection{"BADVALIDATE", ""};
        call.json = *body;
        ReadJson(call.json, call.data);  // a save is no list of texts; its action reads it itself
        CheckVersion(call);
    }
    if (onAction) onAction(request.path, call.json);
    return action(call);
}

std::string GameServer::Batch(const WebRequest& request, Account& account) {
    const std::optional<std::string> body = DecipherText(request.body, Settings::Get().AesKey);
    if (!body) throw Rejection{"BADVALIDATE", ""};
    JsonWriter out;
    out.BeginObject();
    JsonReader in(*body);
    std::string key;
    // The body is one object of named entries, each with url, hash and data. The answer has the
    // same names, each with what its action returned.
    if (!in.BeginObject()) throw Rejection{"BADVALIDATE", ""};
    while (in.NextKey(key)) {
        // An entry that is null is passed over and gets no place in the answer.
        if (in.Null()) continue;
        // Hash and data stand side by side; the data's own text is what the hash was made of.
        const std::string_view text = in.Raw();
        Chunk chunk;
        // Each entry has its own Call but shares the account, so later actions see what earlier
        // ones did. If one is refused, the whole batch is given up, with the changes of those
        // before it.
        Call call{*this, account, {}, "", *body};
        JsonReader parts(text);
        std::string part;
        if (!parts.BeginObject()) throw Rejection{"BADVALIDATE", ""};
        while (parts.NextKey(part)) {
            if (part == "data")
                call.json = parts.Raw();
            else if (!parts.Null())
                parts.Text(part == "url" ? chunk.url : chunk.hash);
        }
        if (!parts.Failure().empty()) throw Rejection{"BADVALIDATE", ""};
        // Data given as null counts as no data, just as if the part were missing.
        if (call.json == "null") call.json.clear();
        if (!call.json.empty()) {
            JsonReqChunk expected(chunk.url);
            if (ReadJson(call.json, call.data)) expected.BuildHash(call.data);
            const bool hashed = Lower(chunk.url) != "friends/gethelper";  // the one action that comes without
            // The expected hash is built only when the data can be read as texts. If it can't, the
            // hash stays empty, and the test for empty refuses the entry instead of comparing two
            // empty ones.
            if (hashed && (expected.hash.empty() || chunk.hash != expected.hash)) throw Rejection{"BADVALIDATE", ""};
        }
        // Noted before the action is looked up, so that a refused entry is among the called ones
        // too.
        m_Called.push_back(chunk.url);
        // This entry carries what holds for the whole batch. It has its hash and version checked
        // but runs no action and leaves no answer.
        if (key == "common") {
            CheckVersion(call);
            continue;
        }
        const Action action = ActionFor(account, chunk.url);
        if (onAction) onAction(chunk.url, call.json);
        out.Key(key);
        // An action returns finished JSON, which is put behind its key as it is; written as a text
        // it would be quoted.
        out.Out() += action(call);
    }
    if (!in.Failure().empty()) throw Rejection{"BADVALIDATE", ""};
    out.EndObject();
    return out.Take();
}

// "<version>/Android/<pack>", "<version>/<file>" or "texture/<picture>"
WebResponse GameServer::Resource(const WebRequest& request) const {
    const std::string path = request.path.substr(4);
    // Drops the first folder: "5/Android/abc" becomes "Android/abc" and then "abc". Without a
    // slash the smaller value is the last position, so the name is empty rather than the cut
    // running past the end.
    std::string name = path.substr(std::min(path.find('/'), path.size() - 1) + 1);
    if (name.starts_with("Android/")) name = name.substr(8);
    WebResponse response{.headers = {{"Content-Type", "application/octet-stream"}}};
    if (path.starts_with("texture/")) {
        // Games ask for some by fixed names; a drawing does as well.
        const bool may = path.find("..") == path.npos, is_fixed = path.ends_with(".png") || path.ends_with(".jpg");
        auto picture = may ? ReadAsset("server/" + path) : std::nullopt;
        // A picture asked for as .png or .jpg may lie there as a drawing: "texture/a.png" is then
        // read from "server/texture/a.svg". Both endings have four characters, which is what is
        // cut off.
        if (may && !picture && is_fixed) picture = ReadAsset("server/" + path.substr(0, path.size() - 4) + ".svg");
        if (picture)
            response.body = *picture;
        else
            response.status = 404;
    } else if (const std::string* file = m_Packs.Find(name)) {
        response.body = *file;
    } else {
        response.status = 404;
    }
    // Whoever was cut off asks for the rest.
    std::size_t from = 0;
    const std::string* range = request.headers.Find("Range");
    if (response.status == 200 && range && std::sscanf(range->c_str(), "bytes=%zu-", &from) == 1) {
        const std::size_t size = response.body.size();
        // Of 1000 bytes, a start at 400 gives 206 and "bytes 400-999/1000". A start at 1000 or
        // beyond gives 416, and the erase below leaves the body empty.
        response.status = from < size ? 206 : 416;
        if (from < size) response.headers.Set("Content-Range", fmt::format("bytes {}-{}/{}", from, size - 1, size));
        response.body.erase(0, from);
    }
    return response;
}

// The service's account is a secret of its owner; a print of it is enough to know it again.
bool GameServer::SignIn(const std::string& connection, const std::string& outside) {
    const auto it = connections.find(connection);
    // A connection must be there already; a sign-in never makes one. The caller turns false into
    // "NG" or the noSignIn page.
    if (it == connections.end() || outside.empty()) return false;
    it->second.outside = Hex(Sha1(outside));
    return true;
}

WebResponse GameServer::Page(const WebRequest& request) {
    std::string name = request.path.substr(9);
    if (name == "signIn") {
        const std::string* outside = request.headers.Find("outside-account");
        // The name is exchanged before the page is looked up, so a failed sign-in shows another
        // page with an ordinary status, not an error.
        if (!SignIn(request.Query("connect_id"), outside ? *outside : "")) name = "noSignIn";
    }
    // All names that begin with "contact" share one page; the others must match exactly, or the
    // answer is 404.
    const std::string* page = content.pages.Find(name.starts_with("contact") ? "contact" : name);
    if (!page) return {.status = 404};
    WebResponse response{.headers = {{"Content-Type", "text/html; charset=UTF-8"}}, .body = *page};
    // The news goes into this response's own copy, in front of the page; the page in content stays
    // as it is for the next reader.
    if (name == "info/0") response.body.insert(0, NewsOfToday(content, Now()));
    return response;
}

}  // namespace zel
