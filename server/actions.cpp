// What players can ask of the server. One line of the table at the end per action.
#include <crypt.h>
#include <sys/random.h>

#include "actions.h"
#include "data/defs/settings.h"
#include "data/player/deals.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/net/cipher.h"
#include "engine/net/hash.h"
#include "net/messages/account.h"
#include "net/messages/daily.h"
#include "net/messages/request.h"
#include "net/records/account.h"

namespace zel {

// Letters and digits that can't be taken for one another.
std::string RandomCode(int length) {
    // The 32 signs divide the 256 values of a byte evenly, so each sign is drawn for 8 of them;
    // byte 33 gives 33 % 32 = 1, the B. With 33 signs the first 25 would come up more often than
    // the rest.
    static constexpr std::string_view kLetters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    std::vector<unsigned char> bytes(static_cast<std::size_t>(length));
    // getrandom answers -1 on failure and may give fewer bytes than were asked for. Both differ
    // from the length, so no code is built from bytes that stayed zero.
    if (getrandom(bytes.data(), bytes.size(), 0) != length) throw Error("no random numbers");
    std::string code;
    for (const unsigned char byte : bytes) code += kLetters[byte % kLetters.size()];
    return code;
}

// One generator for the whole process, seeded at the first call; whoever rolls moves the same
// state on. Its numbers follow from that state, so RandomCode draws from getrandom instead.
std::mt19937& Dice() {
    static std::mt19937 s_Dice{std::random_device()()};
    return s_Dice;
}

// Nobody should play alone.
void MoveIn(Call& call) {
    // Residents are recognised by nickname, so another run adds just those whose names aren't
    // there yet. The list doesn't grow during the run: two entries of one name in the content
    // would both move in.
    List<std::string> there;
    for (const Account& account : call.server.Players().Everyone())
        if (account.is_resident) there.push_back(account.nickname);
    for (const Ptr<Account>& resident : call.server.content.residents) {
        if (there.Contains(resident->nickname)) continue;
        Account account = *resident;
        // The copy from the content takes the number of a fresh row before it is stored. The empty
        // text stands where a player's device would.
        account.user_id = call.server.Players().Create("").user_id;
        account.online_id = RandomCode(9);
        account.is_resident = true;
        call.server.Players().Store(account);
    }
}

namespace {

// Without a setting a new salt is made, so the same password gives another hash each time. With a
// stored hash as the setting, crypt_r takes method and salt from it, and the right password gives
// that very hash again. Failure gives an empty text, which callers must not take for a match.
std::string Hashed(const std::string& password, const char* setting = nullptr) {
    char made[CRYPT_GENSALT_OUTPUT_SIZE];
    if (!setting) setting = crypt_gensalt_rn("$y$", 0, nullptr, 0, made, sizeof made);
    crypt_data data{};
    const char* hash = setting ? crypt_r(password.c_str(), setting, &data) : nullptr;
    return hash && hash[0] != '*' ? hash : "";
}

// -------------------------------------------------------------------------------------------------- start and account

std::string CheckServer(Call& call) {
    const ServerContent& content = call.server.content;
    Texts answer{{"user_id", std::to_string(call.account.user_id)}, {"asset_bundle_version", content.asset_version}};
    // These come last, so an entry of the content with the key user_id or asset_bundle_version
    // replaces the value above.
    for (const auto& [key, value] : content.check_server) answer[key] = value;
    return ToJson(answer);
}

std::string Register(Call& call) {
    if (call.account.udid.empty()) throw Rejection{"NOLOGIN", ""};
    // A device that has an account already gets the same OK, and nothing changes; so a request may
    // be repeated when its answer was lost.
    if (!call.account.user_id) {
        call.account = call.server.Players().Create(call.account.udid);
        call.account.created = Now().Text("yyyy-MM-dd HH:mm:ss");
        // The new player's own row exists by now, so a count of one means that nobody else is
        // there, residents included.
        if (call.server.Players().Everyone().size() == 1) MoveIn(call);
    }
    return ToJson(Texts{{"status", "OK"}});
}

std::string GetUser(Call& call) {
    EntityCustomer customer;
    customer.user_id = call.account.user_id;
    customer.online_id = call.account.online_id;
    customer.nickname = call.account.nickname;
    customer.is_tutorial_fin = call.account.is_tutorial_fin;
    customer.tutorial_end = call.account.tutorial_end;
    customer.created = call.account.created;
    customer.agent = call.account.agent;
    customer.chat_agent = call.account.chat_agent;
    return ToJson(customer);
}

std::string RegisterNickname(Call& call) {
    JsonResChunkRegistNicknameResult result;
    const std::string name = call.Get("nickname");
    // A word is forbidden wherever it stands within the name, so an empty entry in this list would
    // forbid every name. Refusals are answers with the status NG, and the old nickname stays.
    const List<std::string>& forbidden = call.server.content.forbidden_names;
    if (!IsValidName(name)) {
        result.status = "NG";
        result.error_message = "使用出来ない文字が含まれています";
    } else if (std::any_of(forbidden.begin(), forbidden.end(),
                           [&](const std::string& word) { return name.find(word) != name.npos; })) {
        result.status = "NG";
        result.error_message = "使用出来ない言葉が含まれています";
    } else {
        result.status = "OK";
        call.account.nickname = name;
    }
    return ToJson(result);
}

std::string RegisterOnlineId(Call& call) {
    // Made at the first request and given again at later ones. The table also leads
    // invites/getcode here, so the code for inviting others is this same id.
    if (call.account.online_id.empty()) call.account.online_id = RandomCode(9);
    return Text(call.account.online_id);
}

std::string RegisterDeletePassword(Call& call) {
    // The answer is the one place where the password is readable; the account keeps its hash.
    // Another request replaces it.
    const std::string password = RandomCode(8);
    call.account.delete_password = Hashed(password);
    return Text(password);
}

std::string CreateAccessToken(Call&) { return Text(RandomCode(32)); }

// Whoever can come back loses this device only, and may do so by the same code again.
void LeaveDevice(Call& call) {
    Database& players = call.server.Players();
    const auto is_linked = [&](const char* service) { return players.IsLinked(service, call.account); };
    // Without a migration code or a linked service nobody could reach the account again, so it is
    // removed, after its team and friends have been left. One of the two is enough to keep it.
    if (call.account.migration_code.empty() &&
        std::ranges::none_of(std::array{"LINE", "APPLE", "GOOGLE_PLAY"}, is_linked)) {
        LeaveTeam(call);
        LeaveFriends(call);
        players.Remove(call.account);
        return;
    }
    // The call goes on with a blank account of number 0 that has just the device, while the old
    // one is stored without a device. If both kept the udid, two accounts would claim the same
    // device.
    Account left = std::exchange(call.account, Account());
    call.account.udid = std::exchange(left.udid, "");
    left.is_migrated = false;
    players.Store(left);
}

std::string UserReset(Call& call) {
    if (!call.account.user_id) return Text("nouser");
    LeaveDevice(call);
    return Text("success");
}

std::string MigrationCreate(Call& call) {
    if (call.Get("password").empty()) throw Rejection{"BADCONDITION", "パスワードを入力してください"};
    // Code and hash are replaced together, so the former code no longer belongs to the account.
    // Clearing is_migrated gives the new code its one move.
    call.account.migration_code = RandomCode(12);
    call.account.migration_password = Hashed(call.Get("password"));
    call.account.is_migrated = false;
    return Text(call.account.migration_code);
}

// The account comes to the device that asks; the one that was there loses it.
void MoveHere(Call& call, int user_id) {
    // Set aside first, as LeaveDevice and the assignment below can replace the call's account. A
    // device that has no account yet, or this very one, has nothing to leave.
    const std::string udid = call.account.udid;
    if (call.account.user_id && user_id != call.account.user_id) LeaveDevice(call);
    call.account = call.server.Players().FindByNumber(user_id).value();  // both may have been friends
    call.account.udid = udid;
    call.server.Players().Store(call.account);
}

std::string MigrationInput(Call& call) {
    std::optional<Account> moved = call.server.Players().FindByCode(call.Get("code"));
    // The branches differ in type, so this is a copy of the hash whose life the reference extends.
    // It stays valid whatever happens to the account.
    const std::string& hash = moved ? moved->migration_password : "";
    // An empty hash is refused before the comparison, because Hashed gives an empty text on
    // failure and the two would match. An unknown code and a wrong password get the same answer.
    if (!moved || hash.empty() || Hashed(call.Get("password"), hash.c_str()) != hash)
        throw Rejection{"BADCONDITION", "引き継ぎコードまたはパスワードが違います"};
    // The device that has it already asks again when the answer was lost on the way.
    if (moved->udid == call.account.udid) return "1";
    if (moved->is_migrated) throw Rejection{"BADCONDITION", "この引き継ぎコードは使用済みです"};
    MoveHere(call, moved->user_id);
    // Set after MoveHere, which replaces call.account with the stored record; an earlier mark
    // would be lost. LeaveDevice clears it once the device is left.
    call.account.is_migrated = true;
    return "1";
}

// ------------------------------------------------------------------------------------------------ outside services

std::string SocialMigration(Call& call) {
    CheckLength(call);
    auto& connections = call.server.connections;
    // Attempts older than an hour are dropped whenever somebody begins a new one, so the list is
    // cleared without a timer.
    std::erase_if(connections, [](const auto& each) {
        constexpr double kPatience = 3600;  // seconds
        return Now().SecondsSince(each.second.begun) > kPatience;
    });
    const std::string id = RandomCode(24);
    // The fourth value is the outside account, empty until somebody has signed in; Connected takes
    // no notice of the entry before that. The udid ties the attempt to the device that began it.
    connections[id] = {call.Get("platform"), call.Get("type"), call.account.udid, "", Now()};
    JsonResChunkSocialMigration way;
    way.connect_id = id;
    way.url = "WebViews/signIn?connect_id=" + id;
    return ToJson(way);
}

// Of the device that asks, once somebody has signed in.
const GameServer::Connection* Connected(Call& call) {
    // Null covers an unknown id, another device's attempt and a sign-in that is still awaited,
    // without telling them apart. The pointer leads into server.connections, where SocialMigration
    // erases old entries, so it must not outlive the action.
    const auto it = call.server.connections.find(call.Get("connect_id"));
    return it != call.server.connections.end() && it->second.device == call.account.udid && !it->second.outside.empty()
               ? &it->second
               : nullptr;
}

std::string SocialMigrationConnectCheck(Call& call) {
    JsonResChunkSocialMigrationConnectCheck answer;
    const GameServer::Connection* connection = Connected(call);
    if (!connection) return ToJson(answer);
    // Looked up before MoveHere changes the call's account. For a restore, 200 means that an
    // account was found and moved here, and 201 that none is linked; other types get 1 once signed
    // in.
    const std::optional<Account> linked =
        call.server.Players().FindByNumber(call.server.Players().LinkedTo(connection->service, connection->outside));
    if (connection->type == "restore") {
        answer.status = linked ? 200 : 201;
        if (linked) MoveHere(call, linked->user_id);
    } else {
        answer.status = 1;
    }
    // After a restore the call's account is the linked one, so comparing numbers alone would hide
    // it: when account 7 moves to the device of account 3, both sides are 7 by now. For other
    // types just a different player is told of.
    if (linked && (connection->type == "restore" || linked->user_id != call.account.user_id)) {
        answer.user_id = linked->user_id;
        answer.nickname = linked->nickname;
    }
    return ToJson(answer);
}

std::string SocialMigrationRegister(Call& call) {
    const GameServer::Connection* connection = Connected(call);
    // An attempt that was begun for a restore links nothing here and gets "0", like one that isn't
    // signed in.
    if (!connection || connection->type != "pre_register") return "0";
    call.server.Players().Link(connection->service, connection->outside, call.account);
    return "100";
}
std::string SocialMigrationRemove(Call& call) {
    call.server.Players().Unlink(call.Get("platform"), call.account);
    return Text("OK");
}
std::string SocialMigrationCheck(Call& call) {
    JsonResChunkSocialMigrationCheck answer;
    answer.line = call.server.Players().IsLinked("LINE", call.account);
    answer.apple = call.server.Players().IsLinked("APPLE", call.account);
    answer.google_play = call.server.Players().IsLinked("GOOGLE_PLAY", call.account);
    return ToJson(answer);
}

// ---------------------------------------------------------------------------------------------------- the saved game

std::string Sealed(const std::string& json) { return EncipherText(json, Settings::Get().AesKey); }

std::string LoadSave(Call& call) { return Sealed(call.server.Players().LoadSave(call.account)); }

// Its sections in their order, unread.
Dictionary<std::string, std::string> SectionsOf(const std::string& json) {
    // Values stay the JSON text they were, quotes included, so SaveSections can write them back
    // unchanged, while IsOutdated still has to parse the time. A key that comes twice keeps its
    // last value.
    Dictionary<std::string, std::string> sections;
    JsonReader in(json);
    std::string key;
    if (!in.BeginObject()) throw Rejection{"BADVALIDATE", ""};
    while (in.NextKey(key)) sections[key] = in.Raw();
    // Asked after the loop, since its end alone doesn't tell whether the text was whole. Without
    // m_UID nobody could say whose save it is.
    if (!in.Failure().empty() || !sections.Contains("m_UID")) throw Rejection{"BADVALIDATE", ""};
    return sections;
}

// Saves that overtook each other on the way arrive late: what is older than the stored record changes nothing.
bool IsOutdated(const Dictionary<std::string, std::string>& stored, const Dictionary<std::string, std::string>& sent) {
    const auto modified = [](const auto& sections) {
        std::string text;
        ReadJson(sections.Get("m_Modified"), text, Reading::Lenient);
        // A text without a number counts as 0. A sent save without a time is thus older than a
        // stored one with the time 500 and changes nothing.
        return std::atoll(text.c_str());
    };
    // Raw texts are compared, so the number 7 and the text "7" would be different players.
    if (stored.Get("m_UID") != sent.Get("m_UID")) throw Rejection{"BADVALIDATE", ""};  // somebody else's
    // Equal times aren't outdated: with 500 stored, 499 is dropped, while 500 and 501 are taken.
    // The same save may therefore be sent again.
    return modified(sent) < modified(stored);
}

// What a save tells the server beside itself.
struct SavedHistory {
    RECORD(SavedHistory)
    Ptr<UserDeals> m_Deals;
};
FIELDS(SavedHistory, m_Deals)

void Store(Call& call, const std::string& save, const Dictionary<std::string, std::string>& sections) {
    // The save is stored first, whatever its history holds; the return below skips the bookkeeping
    // and not the save. The sections may be fewer than the save has, as SaveSections passes just
    // those that changed.
    call.server.Players().StoreSave(call.account, save);
    SavedHistory history;
    if (!ReadJson(sections.Get("m_HistoryData"), history, Reading::Lenient) || !history.m_Deals) return;
    // The record holds what these have become.
    for (const std::string& code : history.m_Deals->points)
        if (IsFairOver(call, code)) call.account.gacha_points.Remove(code);
    if (history.m_Deals->battle) CountMatch(call.account, *history.m_Deals->battle);
}

std::string SaveData(Call& call) {
    const Dictionary<std::string, std::string> sections = SectionsOf(call.json);
    Database& players = call.server.Players();
    const std::string old = players.LoadSave(call.account);
    // The order of the tests matters: SectionsOf throws on text it can't read, so a missing or
    // damaged record must be noticed before it is parsed. Either is replaced whatever the time of
    // the new save. An outdated one is dropped, but answered with OK as well.
    if (old.empty() || !players.IsWholeSave(call.account, old) || !IsOutdated(SectionsOf(old), sections))
        Store(call, call.json, sections);
    return ToJson(Texts{{"status", "OK"}});
}

// Only what has changed since the last save.
std::string SaveSections(Call& call) {
    const std::string old = call.server.Players().LoadSave(call.account);
    // Single sections need a whole save to go into. NG tells the game that there is none.
    if (old.empty()) return ToJson(Texts{{"status", "NG"}});
    if (!call.server.Players().IsWholeSave(call.account, old)) {  // nothing would mend the other parts
        call.server.AskForWholeSaves();
        return ToJson(Texts{{"status", "OK"}});
    }
    Dictionary<std::string, std::string> sections = SectionsOf(old);
    const Dictionary<std::string, std::string> changed = SectionsOf(call.json);
    if (IsOutdated(sections, changed)) return ToJson(Texts{{"status", "OK"}});
    // Sections that weren't sent keep their stored text; none is removed here.
    for (const auto& [key, value] : changed) {
        sections[key] = value;
        // Cutting off the first two signs turns m_GoldData into GoldData. Both copies must change
        // together, or the save would hold two different amounts.
        if (key == "m_GemData" || key == "m_GoldData") sections[key.substr(2)] = value;  // stand there twice
    }
    JsonWriter out;
    out.BeginObject();
    for (const auto& [key, value] : sections) {
        out.Key(key);
        // The value is JSON already and goes in as it stands; written as a text it would be quoted
        // a second time.
        out.Out() += value;
    }
    out.EndObject();
    // The deals are read from the changed sections alone. With the merged ones, the battle of an
    // earlier save would be handed to CountMatch again at each later save.
    Store(call, out.Out(), changed);
    return ToJson(Texts{{"status", "OK"}});
}

// -------------------------------------------------------------------------------------------------- lessons and news

std::string TutorialProgress(Call& call) {
    // The flag is tested too, so a repeated report doesn't move tutorial_end. Only the exact
    // spelling "True" counts.
    if (call.Get("is_tutorial_fin") == "True" && !call.account.is_tutorial_fin) {
        call.account.is_tutorial_fin = true;
        call.account.tutorial_end = Now();
    }
    return Text("OK");
}

std::string NovelStart(Call&) {
    JsonResChunkNovelStart answer;
    answer.status = "OK";
    answer.read_id = NewUuid();
    return ToJson(answer);
}

std::string RegisterToken(Call& call) {
    CheckLength(call);
    call.account.notification_token = call.Get("token");
    return Text("OK");
}

std::string Help(Call& call) {
    List<Ptr<EntityHelp>> found;
    for (const Ptr<EntityHelp>& entry : call.server.content.help) {
        // A request without words starts out as wanted and gets all entries. Otherwise one equal
        // word is enough, whatever key it came under.
        bool wanted = call.data.Empty();
        for (const auto& [key, word] : call.data) wanted |= entry->keyword == word;
        if (wanted) found.push_back(entry);
    }
    return ToJson(found);
}

// Left in the log, for the operators.
std::string ActivityLog(Call& call) {
    LogInfo("activity {} {}", call.Get("key"), call.Get("params"));
    return Text("OK");
}

// Kept for the operators with the account.
std::string Contact(Call& call) {
    constexpr int kKept = 20;
    List<std::string>& letters = call.account.letters;
    // Checked before the letter is kept: with 20 letters of at most 10,000 bytes, an account
    // carries no more than 200,000 bytes of them. The 21st pushes out the oldest.
    CheckLength(call);
    letters.push_back(call.json);
    if (letters.Count() > kKept) letters.erase(letters.begin());
    return Text("OK");
}

std::string News(Call& call) { return ToJson(call.server.content.news); }
std::string Messages(Call& call) { return ToJson(call.server.content.messages); }

// ------------------------------------------------------------------------------------------------------------- home

std::string HomeData(Call& call) {
    JsonResChunkGetHomeData data;
    List<std::string>& told = call.account.messages_told;
    for (const Ptr<EntityManageMessage>& message : call.server.content.messages) {
        // Older accounts hold titles, each of the first message that had it.
        if (const auto titled = std::ranges::find(told, message->title); titled != told.end())
            *titled = message->message_id;
        // Tested after a title has become an id. If "Sale" was told and two messages bear that
        // title, the first takes over the entry and is skipped here, while the second finds no
        // title any more and is told.
        if (told.Contains(message->message_id)) continue;
        told.push_back(message->message_id);
        data.manage_message_data.push_back(message);
    }
    data.invite_current_count = call.account.invited;
    // The exchange gives the old count and stores the new one: with 5 invited and 3 told of, this
    // answer says 2 and the next one 0. The lottery below depends on that number, so it is offered
    // just with the answer that tells of new guests.
    data.invite_new_count = call.account.invited - std::exchange(call.account.invited_told, call.account.invited);
    data.is_invite_year_camp_lottery = data.invite_new_count > 0 && call.account.lottery_address.empty();
    data.gem_incentive_exist = HasGems(call);
    // A pass that is over is asked for too, so that its player can still hear of the end.
    data.premium_pass_data = PassOf(call, true);
    data.is_camp_free_gacha = HasFreeGacha(call.account);
    TellAdverts(call.account, data);
    TellGachaAdverts(call.account, data);
    return ToJson(data);
}

std::string CheckNews(Call& call) {
    int count = 0;
    // Texts are compared, so check_date has to be written as Compact writes a date. News of
    // exactly that date doesn't count; an empty check_date counts all that have a date.
    for (const Ptr<EntityNews>& news : call.server.content.news) count += Compact(news->date) > call.Get("check_date");
    return std::to_string(count);
}

std::string ManageInfo(Call& call) {
    JsonResChunkGetManageInfo info;
    const Ptr<EntityNextMainte>& planned = call.server.content.next_mainte;
    // Judged by its end, so maintenance that has already begun is still told of. Afterwards the
    // field stays empty, even if the content still holds the entry.
    if (planned && planned->end_date > Now()) info.next_mainte = planned;
    info.next_version = call.server.content.next_version;
    info.res_version = call.server.content.asset_version;
    info.restart_check_key = call.server.content.restart_check_key;
    return ToJson(info);
}

std::string RemoteParams(Call& call) {
    List<std::string> params;
    for (const auto& [key, value] : call.server.content.params) params.push_back(key + ":" + value);
    return ToJson(params);
}

std::string ResourceVersion(Call& call) { return Text(call.server.content.asset_version); }
std::string RestartCheckKey(Call& call) { return Text(call.server.content.restart_check_key); }

}  // namespace

GameServer::Action FindAction(std::string_view path) {
    // Built at the first call and kept. The keys are views of literals, which live as long as the
    // program; a key made at run time would need an owner.
    static const ActionTable kActions{
        {"games/checkserver", CheckServer},
        {"games/register", Register},
        {"games/regist", Register},
        {"games/getuser", GetUser},
        {"games/loadsave", LoadSave},
        {"games/savedata", SaveData},
        {"games/savesdata", SaveSections},
        {"games/getresourceversion", ResourceVersion},
        {"games/getrestartcheckkey", RestartCheckKey},
        {"customers/registernickname", RegisterNickname},
        {"customers/registeronlineid", RegisterOnlineId},
        {"customers/registerdeletepassword", RegisterDeletePassword},
        {"customers/createaccesstoken", CreateAccessToken},
        {"customers/userreset", UserReset},
        {"invites/getcode", RegisterOnlineId},
        {"customers/migrationcreatefin", MigrationCreate},
        {"customers/migrationinputfin", MigrationInput},
        {"customers/socialmigration", SocialMigration},
        {"customers/socialmigrationcheck", SocialMigrationCheck},
        {"customers/socialmigrationconnectcheck2", SocialMigrationConnectCheck},
        {"customers/socialmigrationregister", SocialMigrationRegister},
        {"customers/socialmigrationremove", SocialMigrationRemove},
        {"games/tutorialprogress", TutorialProgress},
        {"games/novelstart", NovelStart},
        {"games/novelend", Ok},
        {"games/activitylog", ActivityLog},
        {"notifications/applysetting", Ok},
        {"notifications/registertoken", RegisterToken},
        {"notifications/registtoken", RegisterToken},
        {"helps/gethelpall", Help},
        {"helps/gethelp", Help},
        {"games/gettopnews", News},
        {"games/getmanagemessagelist", Messages},
        {"contacts/post", Contact},
        {"contacts/review_post", Contact},
        {"games/gethomedata", HomeData},
        {"games/checknews", CheckNews},
        {"games/getmanageinfo", ManageInfo},
        {"settings/getremoteparamall", RemoteParams},
    };
    // Requests may be written in any case, but the keys may not: one with a capital letter would
    // never be found.
    const std::string wanted = Lower(path);
    // The tables are searched in this order and the first hit wins, so a path in two tables leads
    // to the earlier one. A new table of actions must be added here to be reached.
    for (const ActionTable* table :
         {&kActions, &BattleActions(), &EventActions(), &BossActions(), &MatchActions(), &PeopleActions(),
          &TeamActions(), &ShopActions(), &ExchangeActions(), &DailyActions()})
        if (const auto it = table->find(wanted); it != table->end()) return it->second;
    // An empty action stands for an unknown path; the caller has to test for it before calling.
    return nullptr;
}

}  // namespace zel
