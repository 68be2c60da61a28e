// What a battle brought besides gold and things: experience of old finds and camps, points of an event, and thanks for
// whoever lent an agent.
//
//   co_await TellGains(*this, answer->battleResult);            // box by box
//   co_await ThankHelper(*this, helper, ThanksOf(*answer->battleResult), seed);
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "net/messages/battle.h"
#include "ui/common/window.h"

namespace zel {

class AgentFigure;
struct EntityIncentive;
struct EntityOnlineAgentStatus;
struct Goods;

struct Gain {
    std::string title, atlas, icon;
    int exp = 0;
    bool is_max = false;
    List<std::string> help;
};
class GainWindow : public Window<> {
    COMPONENT(GainWindow, Window<>)
    Ref<Sprite> Icon;
    Ref<Label> Label_Title, Label_Exp;
    Ref<SceneObject> Max;

    void OnOpen(const Gain& gain);
    void OnClickHelp();

  private:
    List<std::string> m_Help;
};

// What the points of an event are called, and their picture in the atlas "Common".
struct PointLook {
    std::string name = "功績pt", icon = "honor_pt";
};
PointLook PointLookOf(int event_id);

struct EventGain {
    int event_id = 0, get = 0, amount = 0;
    float bonus = 1;
    std::string bonus_text;
};
class EventPointWindow : public Window<> {
    COMPONENT(EventPointWindow, Window<>)
    Ref<AgentFigure> Figure;
    Ref<Picture> Host_Picture;  // if the event has one
    Ref<Sprite> Icon, Icon_Small;
    Ref<Label> Label_Title, Label_Get, Label_Amount, Label_Bonus;

    void OnOpen(const EventGain& gain);
    Routine OnClickHelp();

  private:
    int m_EventId = 0;
};

List<Gain> GainsOf(const JsonResChunkBattleResult& result);
Routine TellGains(Component& owner, Ptr<JsonResChunkBattleResult> result);

// What the server gives for marks that a score or points have passed; the next one may lie ahead, or be unknown (-1).
struct Marks {
    const List<Ptr<EntityIncentive>>& rewards;
    int next, now;
    const char* all;  // told when none is left
};
Routine TellMarks(Component& owner, Marks marks);
Routine TellVoteTickets(Component& owner, int count);

// ---- Whose agent came along -----------------------------------------------------------------------------------------

struct HelperThanks {
    int agent = 0, agent_2 = 0, friends = 0, friends_max = 0, coins = 0, goods = 0;
    bool may_ask = false;  // to become friends
};
template <class Result>
HelperThanks ThanksOf(const Result& result) {
    return {result.helper_agent_id, result.helper_agent_id_2, result.friend_num,          result.friend_max,
            result.friend_get_coin, result.friend_good_num,   result.valid_request_friend};
}
class ThanksWindow : public Window<> {  // answers: ask for friendship
    COMPONENT(ThanksWindow, Window<>)
    Ref<Sprite> Face, Face2;
    Ref<Label> Label_Name, Label_Friends, Label_Coins, Label_Goods;
    Ref<SceneObject> Coins, Goods, Thanked, Button_Good, Button_Ask, Button_Cancel, Button_Confirm;

    void OnOpen(const EntityOnlineAgentStatus& helper, const HelperThanks& thanks, const std::string& check_key);
    Routine OnClickGood();
    void OnClickAsk() { Answer(); }
    Routine OnClickFace(int which);
    void OnClickHelp();

  private:
    int m_User = 0, m_Goods = 0;
    std::string m_CheckKey;
};
// A heart for somebody. Without a word when the line is down: it isn't worth a question.
Reply<bool> GiveHeart(Component& owner, int user, std::string key, std::string what);
Routine ThankHelper(Component& owner, Ptr<EntityOnlineAgentStatus> helper, HelperThanks thanks, std::string check_key);

}  // namespace zel
