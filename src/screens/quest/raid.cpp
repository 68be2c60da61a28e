#include "screens/quest/raid.h"

#include "app/util/numbers.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/reward.h"
#include "data/player/boss_poses.h"
#include "engine/record/fields.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"

namespace zel {

FIELDS(RaidWindow, Label_Head, Label_Name, Label_Hp, Label_Reward, Face, Bar, List_Fighters)

Ptr<EntityBigBossData> RaidToJoin(const List<Ptr<EntityBigBossData>>& calls, int stage_id) {
    Ptr<EntityBigBossData> battle;
    for (const Ptr<EntityBigBossData>& each : calls)
        if (each->stage_id == stage_id && (!battle || (each->is_entry && !battle->is_entry))) battle = each;
    return battle;
}

static EntityBigBossResult SampleResult() {
    EntityBigBossResult result;
    result.battle_data = Make<EntityBigBossData>();
    result.battle_data->enemy_id = ENEMY_ID::GOLIATH;
    result.battle_data->lv = 45;
    result.battle_data->hp = 34000, result.battle_data->hp_max = 158000;
    return result;
}
static List<Ptr<EntityBigBossBattleMember>> SampleFighters() {
    List<Ptr<EntityBigBossBattleMember>> members;
    for (const auto& [name, dmg] : {std::pair("ナギ", 82000), std::pair("ソラ", 42000), std::pair("ハル", 0)}) {
        members.push_back(Make<EntityBigBossBattleMember>());
        members.back()->nickname = name;
        members.back()->dmg = dmg;
    }
    return members;
}
PREVIEW(RaidWindow, SampleResult(), SampleFighters())

void RaidWindow::OnOpen(const EntityBigBossResult& result, List<Ptr<EntityBigBossBattleMember>> members) {
    const EntityBigBossData& boss = *result.battle_data;
    enum Status { FIGHTING, BEATEN };
    Label_Head->text = boss.status == FIGHTING ? "影は、まだ立っている"
                       : boss.status == BEATEN ? "討伐成功！"
                                               : "影は去っていった……";
    Face->Set(PosesOf(boss.enemy_id, boss.lv), boss.status == BEATEN       ? "down"
                                               : boss.hp * 3 < boss.hp_max ? "weak"
                                                                           : "idle");
    if (boss.status == BEATEN) Face->color = {0.6f, 0.6f, 0.72f, 1};
    Label_Name->text = fmt::format("{}  Lv{}", EnemyDef::GetName(boss.enemy_id, ENEMY_SKIN{}), boss.lv);
    Label_Hp->text =
        fmt::format("HP {} / {}", UniUtil::Get3ketaFormatStr(boss.hp), UniUtil::Get3ketaFormatStr(boss.hp_max));
    Bar->fill = boss.hp_max > 0 ? static_cast<float>(boss.hp) / static_cast<float>(boss.hp_max) : 0;

    Label_Reward->text.clear();
    for (const Ptr<EntityBigBossGetIncentive>& each : result.get_incentive)
        Label_Reward->text += (Label_Reward->text.empty() ? "報酬  " : "  ") +
                              RewardText({INCENTIVE_KIND{each->kind}, each->data, each->count, "", 0, 0});

    std::stable_sort(members.begin(), members.end(), [](const auto& a, const auto& b) { return a->dmg > b->dmg; });
    List_Fighters->Show(members.Count(), [members, won = boss.status == BEATEN](SceneObject& row, int i) {
        const EntityBigBossBattleMember& member = *members[static_cast<std::size_t>(i)];
        row.FindBelow("Place")->Get<Label>()->text = !won || i > 1 || member.dmg == 0 ? "" : i == 0 ? "MVP" : "準MVP";
        row.FindBelow("Name")->Get<Label>()->text = member.nickname;
        row.FindBelow("Damage")->Get<Label>()->text = UniUtil::Get3ketaFormatStr(member.dmg) + "ダメージ";
    });
}

}  // namespace zel
