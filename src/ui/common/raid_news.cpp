/*
 * Puts battle entries into words and slides them in as lines, one at a time. Tell only queues an
 * entry; OnFrame takes the front one when the pause is over, and slide copies the template for it
 * and moves the older lines on. ShowRaidEntry fills a line here and in other lists.
 */
#include "ui/common/raid_news.h"

#include "app/frame/app.h"
#include "app/util/numbers.h"
#include "data/defs/names/sprites.h"
#include "engine/draw/marks.h"
#include "engine/motion/fade.h"
#include "engine/motion/tween.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"

namespace zel {

FIELDS(RaidNews, Line, most, step)

namespace {

enum Kind { CAME = 1, STRUCK, RECOVERED };

// A clock that is a little ahead makes nothing happen in the future.
std::string AgeText(DateTime time) {
    // Clamped before the cast, so a far-off time can't overflow the int. 60 gives 60 seconds, 61
    // gives (61 - 1) / 60 = 1 minute, 600 gives 9, and from 601 on there is no text.
    constexpr int kLongPast = 601;  // seconds
    const int past =
        static_cast<int>(std::clamp(Sys::App()->GetExternalDateTime().SecondsSince(time), 0.0, double{kLongPast}));
    return past <= 60 ? fmt::format("{}秒前", past) : past < kLongPast ? fmt::format("{}分前", (past - 1) / 60) : "";
}

}  // namespace

std::string RaidWords(const EntityBigBossBattleLog& entry) {
    const std::string name = WithoutMarks(entry.nickname), number = UniUtil::Get3ketaFormatStr(entry.dmg);
    return entry.type == CAME        ? name + "が参戦しました！"
           : entry.type == STRUCK    ? fmt::format("{}の攻撃！{}のダメージ！", name, number)
           : entry.type == RECOVERED ? fmt::format("ボスのHPが{}回復！", number)
                                     : "";
}

// Only "Text" must be in the template. Lines are filled again each frame, so what depends on the
// entry is set both ways.
void ShowRaidEntry(SceneObject& line, const EntityBigBossBattleLog& entry) {
    line.FindBelow("Text")->Get<Label>()->text = RaidWords(entry);
    if (const Ref<SceneObject> age = line.FindBelow("Age")) age->Get<Label>()->text = AgeText(entry.time);
    if (const Ref<SceneObject> boss = line.FindBelow("Boss")) boss->SetActive(entry.type == RECOVERED);
    if (const Ref<SceneObject> face = line.FindBelow("Portrait")) {
        constexpr AGENT_ID kUsual{1};  // of those who never chose who stands for them
        face->SetActive(entry.type != RECOVERED);
        face->Get<Sprite>()->Set(FaceSprite(entry.agent != AGENT_ID{} ? entry.agent : kUsual));
    }
    if (const Ref<Sprite> back = line.Get<Sprite>()) back->Set(entry.type == CAME ? "row_on" : "row");
}

void RaidNews::Clear() {
    for (const Shown& each : m_Lines) each.line->Destroy();
    m_Lines.clear();
    m_Waiting.clear();
    m_Pause = 0;
}

void RaidNews::Tell(const EntityBigBossBattleLog& entry) {
    constexpr int kMost = 6;  // nobody waits for what is long past; the battle's log has it all
    m_Waiting.push_back(entry);
    // A seventh entry pushes out the oldest one waiting, not a line already shown.
    if (m_Waiting.Count() > kMost) m_Waiting.erase(m_Waiting.begin());
}

void RaidNews::OnFrame() {
    constexpr float kPause = 0.9f;
    for (const Shown& each : m_Lines) ShowRaidEntry(*each.line, each.entry);  // they grow older
    // The pause runs down even with nothing waiting, so an entry told after a quiet time shows at
    // the next frame.
    if ((m_Pause -= Clock::Delta()) > 0 || m_Waiting.empty()) return;
    // This is a reference into the queue; erase the entry only after slide has copied it.
    slide(m_Waiting.front());
    m_Waiting.erase(m_Waiting.begin());
    m_Pause = kPause;
}

void RaidNews::slide(const EntityBigBossBattleLog& entry) {
    constexpr float kSlide = 0.3f, kFrom = 60;
    const Ref<SceneObject> line = Instantiate(Line, &Host());
    line->SetPosition({kFrom, 0, 0});
    line->Get<Panel>()->alpha = 0;
    line->SetActive(true);
    FadeTo(line->Get<Panel>(), 1, kSlide);
    m_Lines.insert(m_Lines.begin(), {line, entry});
    ShowRaidEntry(*line, entry);
    for (std::size_t i = 0; i < m_Lines.size(); ++i) {
        const auto place = static_cast<float>(i);
        Tween::Position(m_Lines[i].line, {step.x * place, step.y * place, 0}, kSlide).SetEase(Ease::OutQuad);
    }
    // With most at 3 the fourth line goes. It leaves m_Lines before it fades, so neither OnFrame
    // nor Clear touches it any more, and its own callback destroys it.
    if (static_cast<int>(m_Lines.size()) <= most) return;
    const Ref<SceneObject> last = m_Lines.back().line;
    m_Lines.pop_back();
    FadeTo(last->Get<Panel>(), 0, kSlide).OnComplete([last] { last->Destroy(); });
}

}  // namespace zel
