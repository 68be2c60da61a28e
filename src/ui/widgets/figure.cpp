/*
 * Draws a standing agent and keeps effects and glowing copies of the picture in step with it. Show
 * clears what belonged to a different agent, picks the sprite through look, then turns on the
 * auras that kParts lists for the new one. Mood and wince only choose which sprite look takes,
 * while effects live in m_Parts from SetPart until they are turned off or Darken removes them all.
 */
#include "ui/widgets/figure.h"

#include "app/services/effect.h"
#include "app/services/effect_looks.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/figure.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "engine/draw/ahead.h"
#include "engine/motion/fade.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(AgentFigure)

namespace {

constexpr float kHeight = 810;  // of the figure around which the effects were drawn

struct PartRow {
    AGENT_TEX_PARTS part;
    int effect;
    std::array<int, 2> owners{};  // agents who always have it
    bool behind = false;          // the agent, all of it
};
using enum AGENT_TEX_PARTS;
// A part needs a row here before SetPart can turn it on. Rows without owners are not turned on by
// the loop in Show, only by a direct call of SetPart.
constexpr PartRow kParts[] = {
    {ICE_AURA, 466, {95}, true},
    {FIRE_AURA, 483, {98}, true},
    {MEDEIA_AURA, 653, {125}, true},
    {KALE_AURA, 665, {127, 185}},
    {MARGUERITE_AURA, 722, {134}},
    {MINT_AURA, 750, {137}},
    {SEFIANA_AURA, 822, {145}},
    {VERVENA_AURA, 886, {153}},
    {HINATA_AURA, 908, {154}},
    {LILY_AURA, 994, {161}},
    {NIGERA_AURA, 1001, {162}},
    {WALKROD_AURA, 1027, {164}},
    {VANDA_AURA, 1091, {170}},
    {BORONIA_AURA, 1110, {171}},
    {DIMITRI_AURA, 1158, {175}},
    {VELMOUTH_AURA, 1187, {178}},
    {CROCUS_AURA, 1200, {179}},
    {REN_AURA, 1269, {186}},
    {REN_AURA_1, 1270, {186}},
    {CELERY_AURA, 1306, {188}},
    {KUROBA_AURA, 1406, {197}, true},
    // Of states.
    {SANTA, 427, {}, true},
    {SATELLITE_AURA, 590, {}, true},
    {KOKUANTEN_AURA, 603},
    {TYPHOS_AURA, 617, {}, true},
    {ROBELIA_AURA, 816},
    {MALONEY_AURA, 1143},
    {REN_AURA_2, 1271},
    {REN_AURA_3, 1272},
    // Of costumes.
    {HALLOWEEN_A, 1366, {}, true},
};

}  // namespace

std::string StandSprite(AGENT_ID agent, std::string_view mood) {
    return fmt::format("agent_stand_{:02}{}{}", static_cast<int>(agent), mood.empty() ? "" : "_", mood);
}

void AgentFigure::Show(const AgentUnlockParam& agent) { Show(agent._agent_id, ArmsDef::GetStandEffect(agent)); }
void AgentFigure::Show(AGENT_ID agent, AGENT_EQUIP_STAND_EFFECT worn) {
    // Must run before m_Agent changes, as this comparison is what tells a new agent from a
    // repeated one.
    if (agent != m_Agent) Darken();
    if (agent != m_Agent) m_Mood.clear(), m_Winces = 0;
    m_Agent = agent;
    look();
    bool has_own = false;
    for (const PartRow& row : kParts) {
        // Unused places in owners hold 0, so without the first test an agent of id 0 would match
        // nearly every row.
        if (agent == AGENT_ID{} || !std::ranges::count(row.owners, static_cast<int>(agent))) continue;
        SetPart(row.part, true);
        has_own = true;
    }
    // An agent's own aura wins over the costume's: agent 95 in this costume shows ICE_AURA alone.
    // The call is made with false too, so that the effect goes once the costume is off.
    SetPart(HALLOWEEN_A, worn == AGENT_EQUIP_STAND_EFFECT::HALLOWEEN_A && !has_own);
}

void AgentFigure::look() {
    // A wince outranks the mood but leaves m_Mood alone, so the mood's picture returns afterwards.
    Set(Atlas::Find("Faces"), StandSprite(m_Agent, m_Winces > 0 ? "hurt" : m_Mood));
    for (const Ref<Sprite>& over : {m_Trance, m_Skining})
        if (over) over->Set(atlas, sprite);
}
void AgentFigure::SetMood(std::string_view mood) {
    if (mood == m_Mood) return;
    m_Mood = mood;
    look();
}
void AgentFigure::Wince() {
    constexpr float kMoment = 0.9f;
    Stir();
    // A second wince sets the time back to 0.9 seconds, and the picture, already the hurt one,
    // isn't set again.
    const bool winced = std::exchange(m_Winces, kMoment) > 0;
    if (!winced) look();
}
void AgentFigure::OnFrame() {
    if (m_Winces <= 0) return Rest();
    // Redraws once, on the frame where the time runs out; the next frame takes the branch above
    // and rests.
    if ((m_Winces -= Clock::Delta()) <= 0) look();
}
void AgentFigure::PaintMoods() const {
    std::vector<const SpriteData*> pictures;
    for (const char* mood : {"hurt", "sad"})
        if (atlas) pictures.push_back(atlas->GetSprite(StandSprite(m_Agent, mood)));
    PaintAhead(pictures);
}

void AgentFigure::SetPart(AGENT_TEX_PARTS part, bool flag) {
    // Asking for the present state does nothing, so an effect is never made twice, and the removal
    // below can count on an entry in m_Parts.
    if (flag == HasPart(part)) return;
    if (!flag) {
        m_Parts[part]->Host().Destroy();
        m_Parts.erase(part);
        return;
    }
    const PartRow& row = *std::ranges::find(kParts, part, &PartRow::part);
    const Ref<EffectBase> effect = Sys::Effect()->CreateEffect(Effect(EffectOf(row.effect, EnumText(part))), 0, 0);
    // Nothing is recorded here, so HasPart stays false and a later call tries again.
    if (!effect) return;
    effect->m_IsNotAutoKill = true;
    effect->SetWidgetDepth(depth, true);
    constexpr float kLarge = 110;  // would hide the face
    // Rows marked behind move every particle one depth down. In the others only those above kLarge
    // move, so 120 goes down and 110 stays.
    for (const auto& particle : effect->GetAllParticle())
        if (row.behind || particle->size.a > kLarge) --particle->depth;
    SceneObject& object = effect->Host();
    object.SetParent(&Host());
    object.SetPosition({});
    // A figure 405 high gets its effects at half size. The scale is taken once, so a later change
    // of height doesn't reach effects already there.
    object.SetScale(static_cast<float>(height) / kHeight);
    m_Parts[part] = effect;
}
// Starts from begin each time, because SetPart erases the entry it is given.
void AgentFigure::Darken() {
    while (!m_Parts.empty()) SetPart(m_Parts.begin()->first, false);
    // The colour isn't shown when turning off, but SetTrance looks it up all the same, and {}
    // gives the valid index 0.
    SetTrance(false, {}), SetSkining(false);
}

void AgentFigure::SetTrance(bool flag, SKILL_TRANCE_COLOR colour) {
    constexpr Color kColours[] = {{1, 0, 0, 1}, {0, 0, 1, 1}, {1, 0, 0, 1}, {1, 1, 0, 1}, {1, 0, 1, 1}};
    // The enum's value is the index, so it must lie between 0 and 4.
    glow(m_Trance, flag, kColours[static_cast<std::size_t>(colour)]);
}
void AgentFigure::SetSkining(bool flag) { glow(m_Skining, flag, {0.62f, 0.18f, 1, 1}); }

// The picture once more, as light that comes and goes.
void AgentFigure::glow(Ref<Sprite>& over, bool flag, Color colour) {
    if (!flag) {
        if (over) over->Host().Destroy();
        over = nullptr;
        return;
    }
    // Only the first call builds the copy and its endless fade; later ones just change the colour.
    if (!over) {
        over = SceneObject::New("Glow", &Host())->Add<Sprite>();
        over->Set(atlas, sprite);
        over->blend = Blend::Additive;
        over->width = width, over->height = height, over->depth = depth;
        over->color.a = 0.5f;
        FadeTo(over, 0.7f, 0.7f).SetEase(Ease::OutCubic).Loops(-1, LoopType::Yoyo);
    }
    // The fade owns the alpha, so the current one is kept; taking the 1 from the given colour
    // would make the light jump.
    over->color = colour.WithAlpha(over->color.a);
}

}  // namespace zel
