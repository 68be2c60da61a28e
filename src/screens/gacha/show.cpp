/*
 * Plays a draw as a scene in steps, and lists all that came out of it. OnOpen turns the drawn
 * items into m_Lots, then Play runs the machine, clears the stage and opens the balls one by one.
 * The steps share two flags: m_Hurry cuts waits short until a step clears it, while m_Skipped,
 * which nothing here resets, drops the rest of the show except the arrival of agents. GachaResult
 * stands apart: it keeps its own copy of the draw and lays the things out in a grid.
 */
#include "screens/gacha/show.h"

#include "app/services/effect.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/arms.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/gacha.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_gacha.h"
#include "data/player/agent_info.h"
#include "data/player/arms_def.h"
#include "data/player/user_game_data.h"
#include "engine/motion/fade.h"
#include "engine/motion/tween.h"
#include "engine/object/clock.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"
#include "screens/arms/detail.h"
#include "screens/arms/tile.h"
#include "screens/gacha/agents.h"
#include "ui/common/about.h"
#include "ui/common/arrival.h"
#include "ui/common/preview.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(GachaShow, Root_Machine, Root_Reveal, Root_Balls, Root_Lamps, Root_Item, Root_Sparks, Hint, Knob, Flash, Rays,
       Glow, Ring, Ball, Half_Top, Half_Bottom, Thing, Coin, Sprite_Type, Sprite_Kind, Label_Name, Label_Rare,
       Label_New, Label_Coin, Button_Skip, OnClickOn, OnClickKnob, OnClickSkip)
FIELDS(GachaResult, List_Items, Label_Bonus, Button_Again, Rays, OnClickItem, OnClickOk, OnClickAgain)

namespace {

// Lots carry rarities from 2 to kRainbow, and tables are indexed with them: kColors needs entries
// up to kRainbow, kSounds in Reveal has four from 2 on. A new rarity needs its place in both, and
// ball pictures of its own.
constexpr int kGold = static_cast<int>(ITEM_RARE::SSR), kRainbow = static_cast<int>(ITEM_RARE::L);

// Ten items with repeats, so that the second 3101 can be seen without its mark as new. No draw is
// set, so OnOpen takes it as paid with gems.
GachaShown Example() {
    GachaShown shown;
    GachaDrawn& drawn = shown.drawn;
    drawn.items = {3001, 3002, 3101, 20071, 3003, 3022, 3004, 3101, 3001, 3002};
    drawn.fresh = {3101, 20071};
    drawn.agents = {AGENT_ID{7}};
    drawn.gold_pieces = 10;
    return shown;
}

Color Light(int rarity) {
    constexpr int kColors[] = {0xffffff, 0xffffff, 0xe8a878, 0xbcd8ff, 0xffd860, 0xf0a8ff};
    return Color::Hex(kColors[std::clamp(rarity, 0, kRainbow)]);
}
constexpr const char* kRareNames[] = {"", "N", "R", "SR", "SSR", "L", "SSR"};

void Grow(const Ref<Sprite>& sprite, float from, float to, float seconds, Ease ease) {
    sprite->Host().SetScale(Vec3{from, from, 1});
    Tween::Scale(&sprite->Host(), {to, to, 1}, seconds).SetEase(ease);
}

}  // namespace

PREVIEW(GachaShow, Example())
PREVIEW(GachaResult, Example())

void GachaShow::OnOpen(const GachaShown& shown) {
    const GachaDrawn& drawn = shown.drawn;
    // A copy, as the loop below takes out each agent once a lot brings them; m_Alarm has to look
    // before that.
    List<AGENT_ID> agents = drawn.agents;
    // A new agent on the way often sets off the alarm.
    m_Alarm = !agents.empty() && Random::Range(0, 100) < 85;
    m_MaySkip = shown.may_skip;
    Button_Skip->SetActive(m_MaySkip);
    // An advert is worth a ticket; all else is a gem for each draw, also what was free.
    using Kind = GachaDraw::Kind;
    constexpr int kTicket = 7001;
    const Kind kind = shown.draw ? shown.draw->kind : Kind::Gem;
    const bool with_ticket = kind == Kind::Ticket || kind == Kind::Advert || kind == Kind::Reward;
    if (with_ticket)
        Coin->Set(Atlas::Find("Items"), std::to_string(kind == Kind::Ticket ? shown.draw->ticket_id : kTicket));
    Label_Coin->text = fmt::format("×{}", drawn.items.Count());
    m_PaySound = with_ticket ? SE_NAME::ANIMATION_GACHA_TICKET : SE_NAME::ANIMATION_GACHA_GEM;
    List<int> fresh = drawn.fresh;  // the second of a kind isn't new any more
    for (const int item : drawn.items) {
        const item_master_tblRow* info = ItemDef::GetItem(item);
        // Remove tells whether the item was still listed and takes it out in one go: with 3101
        // drawn twice, the first lot is fresh and the second is not.
        Lot lot{.item = item, .is_fresh = fresh.Remove(item)};
        // An unknown item counts as 2. The lower bound matters, too, as Reveal indexes its sounds
        // with rarity - 2.
        lot.rarity = std::clamp(info ? info->_rare : 2, 2, kRainbow);
        // The order counts: a prize is lifted to kRainbow even if it isn't a weapon, while other
        // things that aren't weapons become gold whatever their own _rare is.
        if (drawn.prizes.Contains(item))
            lot.rarity = kRainbow;
        else if (!ItemDef::IsArms(item))
            lot.rarity = kGold;
        // One in ten hides how good it is.
        lot.ball = lot.rarity > 2 && Random::Range(0, 100) < 10 ? lot.rarity - 1 : lot.rarity;
        // If two items open the same agent, the first takes them from the list, so they are
        // introduced once.
        if (const AGENT_ID agent = AgentDef::GetOpenedAgent(item); agents.Remove(agent)) lot.agent = agent;
        m_Lots.push_back(lot);
    }
    Root_Reveal->SetActive(false);
    Play();
}

// What lies between goes by at once after a touch; the touch is used up then.
Routine GachaShow::Wait(float seconds) {
    // Only reads m_Hurry: once it is set, the waits that follow return at once, too, until a step
    // clears it. A step that doesn't clear it passes the touch on to the next one.
    for (; seconds > 0 && !m_Hurry && !m_Skipped; seconds -= Clock::Nominal()) co_await NextFrame();
}

void GachaShow::Sparkle(int count, Color color, float reach) {
    for (int i = 0; i < count; ++i) {
        const Ref<SceneObject> spark = SceneObject::New("Spark", Root_Sparks);
        const Ref<Sprite> star = spark->Add<Sprite>();
        star->Set(Atlas::Find("Gacha"), "twinkle");
        star->color = color;
        star->depth = 30;
        star->width = star->height = Random::Range(24.f, 74.f);
        const float angle = Random::Range(0.f, 6.283f), far = reach * Random::Range(0.4f, 1.f);
        const float seconds = Random::Range(0.5f, 1.1f);
        spark->SetScale(Vec3{0.2f, 0.2f, 1});
        Tween::Scale(spark, {1, 1, 1}, seconds * 0.3f).SetEase(Ease::OutBack);
        Tween::Rotation(spark, {0, 0, Random::Range(-180.f, 180.f)}, seconds);
        // Starts after 40 % of the flight and lasts the other 60 %, so the star has faded just
        // when its object is destroyed.
        FadeTo(star, 0, seconds * 0.6f).Delay(seconds * 0.4f);
        Tween::Position(spark, {std::cos(angle) * far, std::sin(angle) * far, 0}, seconds)
            .SetEase(Ease::OutCubic)
            .OnComplete([spark] { spark->Destroy(); });
    }
}

void GachaShow::Blink(float seconds, bool alarm) {
    int i = 0;
    for (const Ref<SceneObject>& lamp : Root_Lamps->Children()) {
        const Ref<Sprite> light = lamp->Get<Sprite>();
        light->color = alarm ? Color::Hex(0xff6a70) : Color();
        light->color.a = 0;
        // An odd number of yoyo passes ends at full alpha, so the lamps stay lit. One second gives
        // 1 / 0.12 = 8 passes, and | 1 makes them 9.
        FadeTo(light, 1, 0.12f)
            .Delay(0.05f * static_cast<float>(i++))
            .Loops(static_cast<int>(seconds / 0.12f) | 1, LoopType::Yoyo);
    }
}

// What was paid goes in through the slot.
Routine GachaShow::Pay() {
    const Ref<SceneObject> coin(&Coin->Host());
    coin->SetPosition({0, 560, 0});
    coin->SetScale(Vec3{1.6f, 1.6f, 1});
    Tween::Position(coin, {0, 120, 0}, 0.4f).SetEase(Ease::OutBounce);
    co_await Wait(0.75f);
    Sys::Sound()->PlaySE(m_PaySound);
    Tween::Scale(coin, {0.1f, 0.1f, 1}, 0.3f).SetEase(Ease::InBack);
    Tween::Position(coin, Knob->Host().Position(), 0.3f).SetEase(Ease::InCubic);
    co_await Wait(0.32f);
    coin->SetActive(false);
}

Routine GachaShow::Machine() {
    Root_Machine->SetScale(Vec3{0.8f, 0.8f, 1});
    Tween::Scale(Root_Machine, {1, 1, 1}, 0.5f).SetEase(Ease::OutBack);
    Hint->SetActive(false);
    co_await Pay();
    Hint->SetActive(true);
    Blink(1, false);
    // A touch that hurried the coin must not also turn the knob. m_Turned is left alone: if it is
    // set already, the loop below ends at once.
    m_Hurry = false;
    while (!m_Turned && !m_Hurry && !m_Skipped) co_await NextFrame();
    Hint->SetActive(false);
    m_Hurry = false;
    if (m_Skipped) co_return;
    Sys::Sound()->PlaySE(SE_NAME::ANIMATION_GACHA_LEVER);
    Tween::Rotation(&Knob->Host(), {0, 0, -720}, 0.9f).SetEase(Ease::InOutCubic);
    co_await Wait(0.5f);

    // The true rarity counts here, not the look of the ball, so a prize in disguise still makes
    // the machine shake harder.
    int best = 0;
    for (const Lot& lot : m_Lots) best = std::max(best, lot.rarity);
    Sys::Sound()->PlaySE(SE_NAME::ANIMATION_GACHA_MACHINE);
    const Vec3 lever = Knob->Host().WorldPosition();
    Sys::Effect()->CreateEffect(Effect(63), lever.x, lever.y);
    if (const Ref<EffectBase> spark = Sys::Effect()->CreateEffect(Effect(42), lever.x, lever.y + 0.2f))
        spark->m_AutoKillTimer = 0.2f;
    if (m_Alarm) Sys::Sound()->PlaySE(SE_NAME::ANIMATION_GACHA_PATLITE);
    Blink(1.8f, m_Alarm);
    // The whole thing holds its breath and shakes.
    for (int i = 0; i < 14 && !m_Hurry && !m_Skipped; ++i) {
        // Grows with each jolt: at the last, i = 13, it is 4 + 13 × 1.3 = 20.9 with gold or better
        // among the lots, and 13.1 without.
        const float force = 4 + static_cast<float>(i) * (best >= kGold ? 1.3f : 0.7f);
        Tween::Position(Root_Machine, {Random::Range(-force, force), Random::Range(-force, force), 0}, 0.08f);
        co_await Wait(0.1f);
    }
    Tween::Position(Root_Machine, {}, 0.08f);

    int i = 0;
    for (const Lot& lot : m_Lots) {
        if (m_Skipped) co_return;
        const Ref<SceneObject> ball = SceneObject::New("Ball", Root_Balls);
        const Ref<Sprite> picture = ball->Add<Sprite>();
        picture->Set(Atlas::Find("Gacha"), fmt::format("ball_{}", lot.ball));
        picture->width = picture->height = 92;
        picture->depth = 12;
        ball->SetScale(Vec3{0.3f, 0.3f, 1});
        // Counted from the middle: ten balls get -4.5 to 4.5, which at 104 apart puts them from x
        // = -468 to 468.
        const float side = static_cast<float>(i) - static_cast<float>(m_Lots.Count() - 1) / 2;
        Tween::Scale(ball, {1, 1, 1}, 0.25f);
        Tween::Rotation(ball, {0, 0, side * 70}, 0.55f);
        Tween::Position(ball, {side * 104, -150 - 18 * static_cast<float>(i % 2), 0}, 0.55f).SetEase(Ease::OutBounce);
        Sys::Sound()->PlaySE(SE_NAME::ANIMATION_GACHA_BALL_EMISSION);
        ++i;
        co_await Wait(0.14f);
    }
    co_await Wait(0.7f);
    m_Hurry = false;
}

// Machine and balls sink away, and the light goes down for what the balls hold.
Routine GachaShow::ClearStage() {
    const Ref<Sprite> shade = Root_Reveal->FindBelow("Shade")->Get<Sprite>();
    Root_Reveal->SetActive(true);
    if (!m_Skipped) {
        Fade(shade, 0, shade->color.a, 0.3f);
        for (const Ref<SceneObject>& root : {Root_Machine, Root_Balls})
            Tween::Position(root, root->Position() + Vec3{0, -880, 0}, 0.3f).SetEase(Ease::InQuad);
        // Seconds instead of Wait, so a touch doesn't cut it short and the machine has left before
        // it is switched off below. Touches made meanwhile are dropped.
        co_await Seconds(0.3f);
        m_Hurry = false;
    }
    Root_Machine->SetActive(false);
    Root_Balls->SetActive(false);
}

Routine GachaShow::Reveal(Lot lot) {
    // Cats and things come in golden balls, too, but without the great light.
    const bool is_arms = ItemDef::IsArms(lot.item), is_grand = is_arms && lot.rarity >= kGold;
    const Ptr<Atlas> atlas = Atlas::Find("Gacha");
    const auto ball = [&](int rarity) {
        Ball->Set(atlas, fmt::format("ball_{}", rarity));
        Half_Top->Set(atlas, fmt::format("ball_{}_top", rarity));
        Half_Bottom->Set(atlas, fmt::format("ball_{}_bottom", rarity));
    };
    for (const Ref<Sprite>& each : {Half_Top, Half_Bottom, Ring, Rays, Glow, Flash}) each->Host().SetActive(false);
    Root_Item->SetActive(false);
    ball(lot.ball);
    Ball->Host().SetActive(true);
    Ball->Host().SetPosition({0, 620, 0});
    Ball->Host().SetRotation({});
    Tween::Position(&Ball->Host(), {}, 0.35f).SetEase(Ease::OutBounce);
    Sys::Sound()->PlaySE(SE_NAME::ANIMATION_GACHA_BALL);
    co_await Wait(0.5f);

    // A held breath, the longer the better it is.
    const int shakes = lot.rarity >= kGold ? 3 : 1;
    for (int i = 0; i < shakes && !m_Hurry && !m_Skipped; ++i) {
        // Kept for the last shake: gold or better shakes three times and changes at i = 2, a
        // lesser ball at its only shake.
        if (i + 1 == shakes && lot.ball != lot.rarity) {  // it is better than it looked
            Sys::Sound()->PlaySE(SE_NAME::ANIMATION_GACHA_BALL_LEVELUP);
            Flash->color = Light(lot.rarity);
            Fade(Flash, 0.8f, 0, 0.4f);
            ball(lot.rarity);
            Grow(Ball, 1.35f, 1, 0.3f, Ease::OutBack);
        }
        Tween::Rotation(&Ball->Host(), {0, 0, i % 2 == 0 ? 14.f : -14.f}, 0.09f).Loops(4, LoopType::Yoyo);
        Fade(Glow, 0, 0.35f + 0.2f * static_cast<float>(i), 0.3f);
        Glow->color = Light(lot.rarity);
        Glow->color.a = 0.2f;
        co_await Wait(0.42f);
    }
    // Needed again, since a touch may have ended the shakes before the change, and the halves must
    // match what is inside.
    ball(lot.rarity);
    if (lot.agent != AGENT_ID{} && !m_Skipped && AgentDef::HasAgentAgreementMv(lot.agent)) {
        // The quiet outlasts this routine: Introduce ends it, and Play calls that for each lot
        // with an agent.
        Hush();
        co_await PlayAgentFilm(*this, lot.agent);
    }

    // It opens.
    Ball->Host().SetActive(false);
    for (const Ref<Sprite>& half : {Half_Top, Half_Bottom}) half->Host().SetActive(true);
    Half_Top->Host().SetPosition({0, 45, 0});
    Half_Bottom->Host().SetPosition({});
    Tween::Position(&Half_Top->Host(), {-60, 700, 0}, 0.5f).SetEase(Ease::OutQuad);
    Tween::Rotation(&Half_Top->Host(), {0, 0, 200}, 0.5f);
    Tween::Position(&Half_Bottom->Host(), {40, -760, 0}, 0.5f).SetEase(Ease::InQuad);
    const Color light = Light(lot.rarity);
    // Whoever taps quickly would see the whole screen flash several times a second, which not every eye can bear.
    if (Clock::Real() - m_Opened >= 0.6) {
        Flash->color = {1, 1, 1, 1};
        Fade(Flash, is_grand ? 1.f : 0.6f, 0, 0.45f);
    }
    // Noted also when the flash was left out, so the pause counts from the last opening and not
    // from the last flash: balls opened every 0.4 s stay without one after the first.
    m_Opened = Clock::Real();
    Rays->color = Glow->color = Ring->color = light;
    Fade(Rays, 0, is_grand ? 0.9f : 0.35f, 0.3f);
    Fade(Glow, 0, 0.8f, 0.2f);
    Fade(Ring, 1, 0, 0.6f);
    Grow(Ring, 0.3f, is_grand ? 3.4f : 2.2f, 0.6f, Ease::OutQuad);
    Grow(Rays, 0.6f, 1.5f, 0.5f, Ease::OutBack);
    Rays->Host().SetRotation({});
    Tween::Rotation(&Rays->Host(), {0, 0, 360}, 18).Loops(-1);
    // Rarity 2 gives 8 sparks, 3 gives 14 and a golden thing that isn't a weapon 20; a grand one
    // gives 40.
    Sparkle(is_grand ? 40 : 8 + 6 * (lot.rarity - 2), light, is_grand ? 620.f : 380.f);
    constexpr SE_NAME kSounds[] = {SE_NAME::ANIMATION_GACHA_RARITY_2, SE_NAME::ANIMATION_GACHA_RARITY_3,
                                   SE_NAME::ANIMATION_GACHA_RARITY_L, SE_NAME::ANIMATION_GACHA_BOX_RESULT};
    // OnOpen keeps the rarity at 2 or more, so the index starts at 0.
    Sys::Sound()->PlaySE(is_arms ? kSounds[lot.rarity - 2] : SE_NAME::ANIMATION_GACHA_RARITY_3);

    const item_master_tblRow* info = ItemDef::GetItem(lot.item);
    ShowItem(*Thing, lot.item);
    Label_Name->text = info ? info->_name : "";
    Label_Rare->text = is_arms && info ? kRareNames[std::clamp(info->_rare, 0, 6)] : "";
    Label_Rare->color = light;
    Sprite_Type->Host().SetActive(false);
    Sprite_Kind->Host().SetActive(is_arms);
    if (is_arms) {
        constexpr const char* kKinds[] = {"gun", "armor", "tank", "ring"};
        const ArmsInventory arms(lot.item);
        if (arms.GetArmsType() == ARMS_TYPE::ARMS) {  // accessories have no colour
            Sprite_Type->Host().SetActive(true);
            Sprite_Type->Set(TypeSprite(arms.GetAgentType()));
        }
        Sprite_Kind->Set(kKinds[std::min(static_cast<int>(arms.GetArmsKind()), 3)]);
    }
    Label_New->Host().SetActive(lot.is_fresh);
    Root_Item->SetActive(true);
    Root_Item->SetScale(Vec3{0.2f, 0.2f, 1});
    Tween::Scale(Root_Item, {1, 1, 1}, 0.4f).SetEase(Ease::OutBack);
    if (lot.rarity < kRainbow) {
        const Vec3 at = Thing->Host().WorldPosition();
        if (const Ref<EffectBase> burst = Sys::Effect()->CreateEffect(Effect(63), at.x, at.y, 1.3f))
            burst->SetPlaySpeed(1.2f);
    }
    Glitter(Thing->Host(), 136, Thing->depth + 1, 1.4f);
    // A touch that cut the shakes short may still be set. Without this the wait below would end at
    // once, and the prize would go by unseen.
    m_Hurry = false;
    // What is rare waits until it was looked at.
    const Ref<SceneObject> next = Root_Reveal->FindBelow("Next");
    if (is_grand) {
        co_await Celebrate(lot.rarity, light);
        next->SetActive(true);
        while (!m_Hurry && !m_Skipped) co_await NextFrame();
    } else {
        co_await Wait(3);
    }
    next->SetActive(false);
    m_Hurry = false;
}

// The prize makes room for what comes next.
Routine GachaShow::PutAway() {
    Tween::Scale(Root_Item, {0, 0, 1}, 0.15f).SetEase(Ease::InQuad);
    for (const Ref<Sprite>& light : {Rays, Glow}) Fade(light, light->color.a, 0, 0.15f);
    co_await Seconds(0.15f);
    m_Hurry = false;
    Root_Item->SetActive(false);
    // After a quick touch sparks may still be flying, and would hang over the next prize.
    for (const Ref<SceneObject>& spark : Root_Sparks->Children()) spark->Destroy();
}

// The best have fireworks of their own.
Routine GachaShow::Celebrate(int rarity, Color light) {
    constexpr Vec2 kFireworks[] = {{-430, 190}, {440, 240}, {0, 330}};
    for (const Vec2& place : kFireworks) {
        // A golden prize leaves the loop at once and gets just the pause and its own sound below;
        // the three fireworks are for rainbow ones.
        if (rarity < kRainbow || m_Skipped) break;
        Sys::Sound()->PlaySE(SE_NAME::TRAP_ROCK_POP);
        Sys::Effect()->CreateEffect(Effect(134), place.x, place.y, 4, EFFECT_LAYER::NORMAL, true);
        Sparkle(24, light, 700);
        co_await Wait(0.2f);
    }
    co_await Wait(0.8f);
    if (rarity == kGold && !m_Skipped) Sys::Sound()->PlaySE(SE_NAME::ANIMATION_GACHA_SSR_GET);
    // Reveal waits for a touch next, and one made during the fireworks must not count as that.
    m_Hurry = false;
}

void GachaShow::Hush() {
    // Reveal may have made it quiet already for the film. Another emplace would replace that
    // object by a new one, so a second call does nothing.
    if (!m_Hushed) m_Hushed.emplace(0.25f);
}

// Whose weapon it is comes along: the ground shakes, and they step into the light.
Routine GachaShow::Introduce(AGENT_ID agent) {
    Button_Skip->SetActive(false);
    Hush();
    if (m_Skipped) {  // maybe in the middle of a prize
        for (const char* part : {"Middle", "Root_Item"}) Root_Reveal->FindBelow(part)->SetActive(false);
    } else {
        // Each shake is stronger: the force goes 14, 22, 30 and the flash 0.25, 0.45, 0.65. Six
        // yoyo passes end where they began, so Root_Reveal isn't left askew.
        for (int shake = 0; shake < 3; ++shake) {
            Sys::Sound()->PlaySE(SE_NAME::ANIMATION_GACHA_WEAPON);
            const float force = 14 + 8 * static_cast<float>(shake);
            Tween::Position(Root_Reveal, {force, -force / 2, 0}, 0.06f).Loops(6, LoopType::Yoyo);
            Flash->color = Light(kGold);
            Fade(Flash, 0.25f + 0.2f * static_cast<float>(shake), 0, 0.35f);
            co_await Wait(1.3f);
        }
        co_await PutAway();
    }
    Sys::Sound()->PlaySE(SE_NAME::ANIMATION_GACHA_CHARA_GET);
    for (const float delay : {1.8f, 1.9f, 2.f, 2.1f, 2.2f})
        Sys::Sound()->PlaySE(SE_NAME::ANIMATION_STRENGTHEN_TEXT)->Wait(delay);
    constexpr float kOpens = 3.2f;
    const std::shared_ptr<ISound> opening = Sys::Sound()->PlaySE(SE_NAME::AGENT_OPEN);
    opening->Wait(kOpens);
    const double opens = Clock::Real() + static_cast<double>(kOpens);
    const List<AGENT_ID> comes{agent};
    co_await ShowArrivals(*this, comes, false);  // the film was shown, or skipped
    // The opening sound was put off by 3.2 s. If the arrival is closed sooner, it is stopped
    // before it can sound over the next ball.
    if (Clock::Real() < opens) opening->Stop();
    m_Hushed.reset();
    m_Hurry = false;
    Button_Skip->SetActive(m_MaySkip);
}

// Runs the steps in order. Once skipped, a lot without an agent passes with nothing shown, while
// one with an agent still gets Introduce, which also hides what is left of a prize. Answer comes
// last, when the loop is through.
Routine GachaShow::Play() {
    co_await Machine();
    co_await ClearStage();
    for (const Lot& lot : m_Lots) {
        if (!m_Skipped) co_await Reveal(lot);
        // Nobody comes unseen, whatever was skipped.
        if (lot.agent != AGENT_ID{})
            co_await Introduce(lot.agent);
        else if (!m_Skipped)
            co_await PutAway();
    }
    Answer();
}

// Taken by value, as the list of fresh items is needed after the show has ended.
Routine ShowDraw(Component& owner, GachaShown shown) {
    co_await Open<GachaShow>(shown);
    co_await ShowNewItems(owner, shown.drawn.fresh);
}

// ---------------------------------------------------------------------------------------------------------------------

void GachaResult::OnOpen(const GachaShown& shown) {
    // The rows and clicks read this after OnOpen has returned, when shown may be gone.
    m_Drawn = shown.drawn;
    Button_Again->SetActive(shown.may_redraw);
    // One label serves both: points come first, and gold pieces are told only when there are no
    // new points.
    if (shown.new_points > 0)
        Label_Bonus->text = fmt::format("キャラpt　+{}　（合計 {}）", shown.new_points, shown.points);
    else if (m_Drawn.gold_pieces > 0)
        Label_Bonus->text = fmt::format("金のかけら　+{}　（合計 {}）", m_Drawn.gold_pieces,
                                        CurrentPlayer().m_Inventory._material->GetAmount(kGoldPiece));
    else
        Label_Bonus->text = "";
    if (shown.draw) Sys::Sound()->PlaySE(SE_NAME::ANIMATION_GACHA_RARITY_3);  // not for one of long ago
    // All are seen at once, also eleven, which leave room for their light; a few stand in the middle, and larger.
    constexpr float kRoom = 1162, kRow = 180;
    // Three things stand in 3 columns, ten in 5 and eleven in 6. An empty draw still gives 1,
    // which keeps the sums below in order.
    const int count = m_Drawn.items.Count(), columns = std::clamp(count, 1, count > 10 ? 6 : 5);
    const float size = count <= 3 ? 1.5f : 1, cell = columns > 5 ? 184 : 192 * size;
    List_Items->columns = columns;
    List_Items->gap.x = cell - kRow;
    // Centres the grid: ten things have cells of 192, so (1162 - 192 × 4 - 180) / 2 = 107 stays
    // free at the side. A single row gets 140 instead of 8 as the second value.
    List_Items->margin = {(kRoom - cell * static_cast<float>(columns - 1) - kRow) / 2, count <= columns ? 140.f : 8.f};
    if (count <= columns) Rays->SetPosition({0, 30 + 30 * size, 0});  // behind the things, not their names
    List_Items->Show(m_Drawn.items.Count(), Bound(this, [this, size](SceneObject& row, int i) {
                         const int item = m_Drawn.items[i];
                         row.SetScale(size);
                         ShowItem(*row.GetBelow<ItemIcon>(), item);
                         // Worked out from the position instead of using up the list as the show
                         // does, so a row can be filled again, in whatever order, and keeps the
                         // same mark.
                         const bool is_first = std::ranges::find(m_Drawn.items, item) == m_Drawn.items.begin() + i;
                         row.FindBelow("New")->SetActive(is_first && m_Drawn.fresh.Contains(item));
                         const item_master_tblRow* info = ItemDef::GetItem(item);
                         row.FindBelow("Name")->Get<Label>()->text = info ? info->_name : "";
                         row.FindBelow("Glow")->SetActive(info && info->_rare >= kGold);
                     }));
}
Routine GachaResult::OnClickItem(int row) {
    const int item = m_Drawn.items[row];
    co_await ShowThing(*this, item);
}

}  // namespace zel
