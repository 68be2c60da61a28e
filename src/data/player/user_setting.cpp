/*
 * Brings a player's settings up to date and looks up the lists stored in them. VersionCheck takes
 * an older record through the upgrade steps, one version after the other. Teams for events live in
 * two lists of keyed records: the getters build a key from the event and sometimes the area, find
 * the record or add it, and hand out a reference into it. Writing through that reference changes
 * the settings themselves, and asking for a team may add one, while has() merely looks.
 */
#include "data/player/user_setting.h"

#include "data/defs/enums/menu.h"
#include "data/player/event_def.h"
#include "net/records/notification.h"

namespace zel {

NUMBER_ID(AGENT_ID);

FIELDS(EtcSettingParam, allRemoveInMatch, strengthenItemRecommendHighPriority)
FIELDS(AreaDifficultyParam, _area_id, _difficulty)
FIELDS(AgentDeckParam, _deck_key, _agents, _camp_cats)
FIELDS(UserSettingData, _version, _isBGM, _isSE, _isVoice, _BgmVolume, _SeVolume, _VoiceVolume, _BattleSpeed,
       _StopBossAnimation, _AutoBattle, _AutoBattleSpeed, m_SocialLogin, m_AgentID, m_SubAgents, m_TagAgents,
       m_CampCats, m_EventBuddyAgents, m_EventTagAgents, m_LaboMainCharaIndex, m_QuestLastStageId,
       m_QuestLastStageExMode, m_QuestLastStageEx2Mode, m_QuestStoryModeLast, m_QuestAreaDifficulty,
       _AgentEquipArmsSort, _AgentEquipAccSort, _ArmsDisplayArmsSort, _ArmsDisplayAccSort, _ArmsSellSort,
       _ArmsStrengthenSort, _CampCatSelectSort, _CampCatSelectViewFavorite, _CampCatDisplaySort,
       _CampCatDisplayViewFavorite, _CampCatSellSort, _CampCatEvolutionSort, _AgentSort, _ArmsStrengthenIdx, _IsAllArms,
       _IsViewFavoriteAcc, _ArmsSellRecommendAllLv, _ArmsSellRecommendInsetSR, _CampCatSellRecommendAllLv,
       _CampCatSellRecommendInsetSR, m_Notification, m_EtcSetting, _BattleAutoMode, _TeamChatOpened)

void UserSettingData::Reset() {
    // Starts from the defaults and carries over what is to survive, so a new field is reset unless
    // it is copied here too. The assignment also swaps in new notification and option records, so
    // references taken earlier no longer lead to the current ones.
    UserSettingData fresh;
    fresh._isBGM = _isBGM;
    fresh._isSE = _isSE;
    fresh._isVoice = _isVoice;
    fresh._BgmVolume = _BgmVolume;
    fresh._SeVolume = _SeVolume;
    fresh._VoiceVolume = _VoiceVolume;
    fresh._ArmsStrengthenIdx = _ArmsStrengthenIdx;
    fresh._IsAllArms = _IsAllArms;
    fresh._IsViewFavoriteAcc = _IsViewFavoriteAcc;
    fresh._ArmsSellRecommendAllLv = _ArmsSellRecommendAllLv;
    fresh._ArmsSellRecommendInsetSR = _ArmsSellRecommendInsetSR;
    fresh._CampCatSellRecommendAllLv = _CampCatSellRecommendAllLv;
    fresh._CampCatSellRecommendInsetSR = _CampCatSellRecommendInsetSR;
    *this = fresh;
}

// A record of version 1 gets the steps 2, 3 and 4 in that order and is then marked 4. A version
// without a branch in DataUpgrade changes nothing.
void UserSettingData::VersionCheck() {
    if (_version >= DATA_VERSION) return;
    for (int ver = _version + 1; ver <= DATA_VERSION; ++ver) DataUpgrade(ver);
    _version = DATA_VERSION;
}
void UserSettingData::DataUpgrade(int ver) {
    if (ver == 1) _AutoBattleSpeed = 0.5f;
    if (ver == 2) m_EtcSetting = Make<EtcSettingParam>();
    if (ver == 3) {
        _isVoice = true;
        _VoiceVolume = 0.5f;
    }
}

NotificationParam& UserSettingData::GetNotification() {
    if (!m_Notification) m_Notification = Make<NotificationParam>();
    return *m_Notification;
}
EtcSettingParam& UserSettingData::GetEtcSetting() {
    if (!m_EtcSetting) m_EtcSetting = Make<EtcSettingParam>();
    return *m_EtcSetting;
}

// 0 gives "normal", 17 gives "event_17".
static std::string KeyOf(int event_id) { return event_id == 0 ? "normal" : fmt::format("event_{}", event_id); }

bool UserSettingData::has(const Decks& decks, int event_id) {
    // The whole key must match, and it has no area here: a team stored as "event_17_2" doesn't
    // count for event 17.
    return std::any_of(decks.begin(), decks.end(),
                       [key = KeyOf(event_id)](const auto& deck) { return deck->_deck_key == key; });
}

// By area, event 17 in area 2 has the key "event_17_2"; otherwise the area is ignored and the key
// is "event_17".
AgentDeckParam& UserSettingData::deck(Decks& decks, int event_id, int area, bool by_area) {
    const std::string key = by_area ? fmt::format("{}_{}", KeyOf(event_id), area) : KeyOf(event_id);
    for (const Ptr<AgentDeckParam>& deck : decks)
        if (deck->_deck_key == key) return *deck;
    const Ptr<AgentDeckParam>& fresh = decks.emplace_back(Make<AgentDeckParam>());
    // Without its key the next call wouldn't find this record and would add another.
    fresh->_deck_key = key;
    return *fresh;
}

namespace {

// Some events are played with another team in each area.
bool HasTeamsByArea(int event_id) { return event_id > 0 && EventDef::IsAncientEvent(event_id); }
// Tag teams are split by area for more kinds of events than buddy teams are, so one event can have
// a single buddy team but several tag teams.
bool HasTagTeamsByArea(int event_id) {
    return event_id > 0 && (EventDef::IsAncientEvent(event_id) || EventDef::IsBigBossEvent(event_id) ||
                            EventDef::IsGuerrillaEvent(event_id));
}
bool IsStrengthen(int event_id) { return event_id > 0 && EventDef::IsStrengthenEvent(event_id); }

List<int>& Cats(AgentDeckParam& deck) {
    // An emptied list gets its two empty places back; one of another length stays as it is.
    if (deck._camp_cats.empty()) deck._camp_cats = {0, 0};
    return deck._camp_cats;
}

}  // namespace

List<AGENT_ID>& UserSettingData::GetEventBuddyDeck(int event_id, int area) {
    return deck(m_EventBuddyAgents, event_id, area, HasTeamsByArea(event_id) || IsStrengthen(event_id))._agents;
}
List<AGENT_ID>& UserSettingData::GetEventTagDeck(int event_id, int area) {
    return deck(m_EventTagAgents, event_id, area, HasTagTeamsByArea(event_id) || IsStrengthen(event_id))._agents;
}
// Unlike GetEventBuddyDeck, this doesn't ask IsStrengthen. For such an event, unless
// HasTeamsByArea holds too, the agents lie under "event_17_2" but the cats under "event_17", in
// two different records.
List<int>& UserSettingData::GetEventBuddyCampCat(int event_id, int area) {
    return Cats(deck(m_EventBuddyAgents, event_id, area, HasTeamsByArea(event_id)));
}
List<int>& UserSettingData::GetEventTagCampCat(int event_id, int area) {
    return Cats(deck(m_EventTagAgents, event_id, area, HasTagTeamsByArea(event_id)));
}

void UserSettingData::SetQuestLastStage(int stage_id, bool ex_mode, bool ex2_mode) {
    m_QuestLastStageId = stage_id;
    m_QuestLastStageExMode = ex_mode;
    m_QuestLastStageEx2Mode = ex2_mode;
}

EX_QUEST_DIFFICULTY UserSettingData::GetAreaDifficulty(int area_id) const {
    for (const AreaDifficultyParam& area : m_QuestAreaDifficulty)
        if (area._area_id == area_id) return area._difficulty;
    // An area that hasn't been set counts as NORMAL.
    return EX_QUEST_DIFFICULTY::NORMAL;
}
void UserSettingData::SetAreaDifficulty(int area_id, EX_QUEST_DIFFICULTY difficulty) {
    // An area already listed is changed in place, so it keeps a single entry, and
    // GetAreaDifficulty, which takes the first match, finds the new value.
    for (AreaDifficultyParam& area : m_QuestAreaDifficulty)
        if (area._area_id == area_id) {
            area._difficulty = difficulty;
            return;
        }
    AreaDifficultyParam& area = m_QuestAreaDifficulty.emplace_back();
    area._area_id = area_id;
    area._difficulty = difficulty;
}

}  // namespace zel
