/*
 * Shows a sheet of daily rewards and, when the day reached on it is new, plays the handing over.
 * CampaignSheet makes a LoginSheet out of a campaign's data. OnOpen keeps the sheet in m_Sheet,
 * settles who speaks and with what words, asks for the pictures and lays one cell a day into the
 * grid. It then either starts perform, which stamps the card and opens the reward windows, or has
 * the general comment said. perform reads m_Sheet, m_Before, m_After and m_Days, so OnOpen has to
 * fill them first.
 */
#include "screens/home/login_bonus.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/rewards.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/rewards.h"
#include "data/player/data_store.h"
#include "data/player/remote.h"
#include "data/player/server_files.h"
#include "engine/base/text.h"
#include "engine/motion/tween.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/flow.h"
#include "engine/widget/sprite.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "ui/common/loading.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(LoginBonusWindow, Background, Paper, Label_Title, Label_Says, Grid_Days, Day, Stamp, Balloon, Button_Close, Face)

namespace {

// Seven made-up days for the preview. is_new stays false, so days 1 to 3 look taken and nothing is
// performed.
LoginSheet Sample() {
    LoginSheet sheet{.day = 3};
    for (int i = 1; i <= 7; ++i) {
        const auto gift = Make<EntityIncentive>();
        gift->kind = 1 + i % 2;
        gift->count = 100 * i;
        sheet.rewards.push_back(gift);
    }
    return sheet;
}

// Remote parameters for each sheet: "login_bonus_1.comment_before".
std::string Word(const LoginSheet& sheet, const char* key) {
    // The kind is the index here as well as in kTitles and kPlaces, so the three tables have to
    // keep the order of LoginSheet::Kind.
    static constexpr const char* kNames[] = {"login_bonus", "login_bonus_campaign", "continuous_campaign", "comeback"};
    return RemoteParam(fmt::format("{}_{}.{}", kNames[static_cast<int>(sheet.kind)], sheet.sheet, key));
}
// Pictures of the operators' own, in packs of their names. Without any it looks as always.
void ShowPacked(Ref<Picture> place, const std::string& name) {
    if (name.empty()) return;
    // The texture comes later, when the place may be gone. If none comes, the place stays as it
    // was.
    Sys::Net()->GetAssetBundleTexture("texture/" + Lower(name), name, [place](const Ptr<Texture>& texture) {
        if (!place || !texture) return;
        place->texture = texture;
        place->Host().SetActive(true);
    });
}

int Speaker(const LoginSheet& sheet) {
    constexpr int kUsual = 11, kComeback = 145;
    if (sheet.kind == LoginSheet::Kind::Comeback) return kComeback;
    const std::string name = Word(sheet, "agent");
    // Without an underscore rfind gives npos, and npos + 1 wraps to 0, so the whole name is read:
    // "agent_12" and "12" both give 12. What isn't a number falls back to kUsual.
    const std::size_t number = name.rfind('_') + 1;
    return name.empty() ? kUsual : ParseNumber(std::string_view(name).substr(number)).value_or(kUsual);
}

}  // namespace

PREVIEW(LoginBonusWindow, Sample())

LoginSheet CampaignSheet(const std::string& code, int sheet, const List<Ptr<EntityIncentive>>& rewards, int day,
                         bool is_new) {
    // Filled by position. day and sheet are both int, so swapping them, here or in the struct,
    // would still compile.
    LoginSheet shown{LoginSheet::Kind::Campaign, rewards, day, sheet, is_new};
    const SysDataStore& store = *Sys::DataStore();
    Ptr<EntityCampaign> campaign = store.GetCampaignFirst(CAMPAIGN_KIND::LOGIN_CAMPAIGN, code, sheet);
    // With no login campaign of this code and sheet it counts as a continuous one, whether or not
    // such a campaign is found. The kind then decides the words, the title and the picture's
    // folder. An empty title is replaced in OnOpen.
    if (!campaign) {
        shown.kind = LoginSheet::Kind::Continuous;
        campaign = store.GetCampaignFirst(CAMPAIGN_KIND::CONTINUOUS_LOGIN, code, sheet);
    } else if (!campaign->bg_file.empty()) {
        shown.picture = campaign->bg_file;
    }
    if (campaign) shown.title = campaign->title;
    return shown;
}

void LoginBonusWindow::OnOpen(const LoginSheet& sheet) {
    m_Sheet = sheet;
    static constexpr const char* kTitles[] = {"ログインボーナス", "ログインキャンペーン", "連続ログインチャレンジ",
                                              "カムバックボーナス"};
    Label_Title->text = sheet.title.empty() ? kTitles[static_cast<int>(sheet.kind)] : sheet.title;
    int agent = Speaker(sheet);
    m_Before = Word(sheet, "comment_before");
    m_After = Word(sheet, "comment_after");
    // For a normal sheet the table may name a host for the present date, and that row outweighs
    // the remote agent and both remote words. Other kinds don't ask the table.
    if (const login_chara_tblRow* host = sheet.kind == LoginSheet::Kind::Normal
                                             ? NimbrelDef::GetLoginChara(Sys::App()->GetExternalDateTime())
                                             : nullptr) {
        agent = static_cast<int>(host->_agent_id);
        m_Before = host->_before;
        m_After = host->_after;
    }
    Face->Show(AGENT_ID{agent});
    Face->Host().SetActive(sheet.has_host);
    if (!sheet.has_host) Paper->Host().Parent()->SetPosition({});  // nobody stands beside it
    Balloon->SetActive(false);
    Stamp->SetActive(false);

    static constexpr const char* kPlaces[] = {"", "login_campaign", "continuous", "comeback"};
    // A normal sheet has no folder, so m_IsBackgroundThere stays false for it; perform doesn't
    // wait with that kind.
    if (const std::string place = kPlaces[static_cast<int>(sheet.kind)]; !place.empty())
        Sys::Net()->GetTextureAsync(
            WithResourceVersion(fmt::format("campaign/{}/{}/{}", place, sheet.sheet, sheet.picture)),
            Bound(this, [this](const Ptr<Texture>& texture) {
                m_IsBackgroundThere = true;  // or there is none
                Background->texture = texture;
                Background->Host().SetActive(texture != nullptr);
            }));

    if (sheet.kind == LoginSheet::Kind::Normal) {
        ShowPacked(Background, Word(sheet, "bg_name"));
        ShowPacked(Paper, Word(sheet, "sheet_tex_name"));
    }

    // In lines that let them be as large as possible and leave the fewest places empty.
    constexpr Vec2 kRoom{800, 570}, kDay{164, 208};
    const int count = sheet.rewards.Count();
    std::tuple<float, int, int> best;
    for (int line = 1; line <= count; ++line) {
        const int lines = (count + line - 1) / line;
        const float size =
            std::min({1.2f, kRoom.x / kDay.x / static_cast<float>(line), kRoom.y / kDay.y / static_cast<float>(lines)});
        best = std::max(best, {size, count - line * lines, line});
    }
    Grid_Days->SetScale(std::get<0>(best));
    Grid_Days->Get<Flow>()->perLine = std::get<2>(best);
    for (int i = 0; i < count; ++i) {
        const Ref<SceneObject> day = Instantiate(Day, Grid_Days);
        day->SetActive(true);
        const Ref<SceneObject> card = day->FindChild("Card");
        // The last one is the great one, and fills what is left of its line.
        if (i + 1 == count && count > 1) {
            // The outer remainder turns a full line into 0. Seven days at 4 a line leave (4 - 3) %
            // 4 = 1 place, so the card grows by 164 and moves by 82. It fills two places at most.
            const int more = (std::get<2>(best) - count % std::get<2>(best)) % std::get<2>(best);
            const float wider = kDay.x * static_cast<float>(std::min(more, 2));
            for (Sprite* part : {&*card->Get<Sprite>(), &*card->FindChild("Today")->Get<Sprite>(),
                                 &*card->FindBelow("Veil")->Get<Sprite>()})
                part->width += static_cast<int>(wider);
            card->SetPosition({wider / 2, 0});
            card->Get<Sprite>()->Set("row_gold");
            card->FindChild("Rays")->SetActive(true);
            card->FindChild("Number")->Get<Label>()->color = {};  // gold isn't read on gold
        }
        day->FindBelow("Number")->Get<Label>()->text = fmt::format("{}日目", i + 1);
        ShowReward(*day->GetBelow<ItemIcon>(), RewardOf(*sheet.rewards[i]));
        // On a new day 3, days 1 and 2 are taken and day 3 is marked as today. If it isn't new,
        // all three are taken and none is marked.
        const bool taken = i < sheet.day - 1 || (i == sheet.day - 1 && !sheet.is_new);
        day->FindBelow("Taken")->SetActive(taken);
        day->FindBelow("Today")->SetActive(i == sheet.day - 1 && sheet.is_new);
        // The card and not its cell, because the card is what moves when the last one is widened,
        // and perform puts the stamp where it is.
        m_Days.push_back(card);
    }
    // perform reads m_Days and the rewards at day - 1, so a day outside the sheet must not get
    // there.
    if (sheet.is_new && sheet.day >= 1 && sheet.day <= count)
        perform();
    else if (sheet.has_host)
        say(Word(sheet, "comment"));
}

void LoginBonusWindow::say(const std::string& words) {
    // Empty words hide the balloon, so callers can pass on whatever the server has.
    Balloon->SetActive(!words.empty());
    Label_Says->text = words;
    Balloon->SetScale(0.6f);
    Tween::Scale(Balloon, {1, 1, 1}, 0.25f).SetEase(Ease::OutBack);
}

// Keeps the sheet out of sight until the request for the picture is answered, even with no
// texture. kPatience limits this: perform has already hidden the close button, and a request
// without an answer would otherwise hold the player here.
Routine LoginBonusWindow::waitForBackground() {
    constexpr double kPatience = 30;
    const Ref<SceneObject> sheet = Paper->Host().Parent();
    sheet->SetActive(false);
    const Indicator indicator(!m_IsBackgroundThere);
    const double start = Clock::Now();
    const auto is_over = [&] { return m_IsBackgroundThere || Clock::Now() - start > kPatience; };
    co_await Until(is_over);
    sheet->SetActive(true);
}
Routine LoginBonusWindow::perform() {
    // Hidden until the last line, so that it can't close the window between the stamp and the
    // reward.
    Button_Close->SetActive(false);
    if (m_Sheet.kind != LoginSheet::Kind::Normal) co_await waitForBackground();
    Sys::Sound()->PlaySE(SE_NAME::LOGIN_BONUS_POP);
    co_await Seconds(0.2f);
    say(m_Before);
    co_await Seconds(0.6f);

    const Ref<SceneObject> today = m_Days[m_Sheet.day - 1];
    Stamp->SetActive(true);
    // The card lies in the scaled grid, so its place goes through world space into that of the
    // stamp's parent.
    Stamp->SetPosition(Stamp->Parent()->ToLocal(today->WorldPosition()));
    Stamp->SetScale(3);
    Tween::Scale(Stamp, {1, 1, 1}, 0.2f).SetEase(Ease::InQuad);
    // As long as the tween above, so the sound comes as the stamp lands.
    co_await Seconds(0.2f);
    Sys::Sound()->PlaySE(SE_NAME::LOGIN_BONUS_GET);
    today->FindBelow("Today")->SetActive(false);
    co_await Seconds(0.3f);

    const Rewards rewards{
        {RewardOf(*m_Sheet.rewards[m_Sheet.day - 1])},
        fmt::format("{}{}日目報酬を獲得しました。",
                    m_Sheet.kind == LoginSheet::Kind::Comeback ? "カムバック" : "ログイン", m_Sheet.day),
        true};
    co_await Open<RewardWindow>(rewards);
    // Days count from 1, so rewards[day] is already tomorrow's: on day 3 it is the fourth. The
    // last day has no next one, and the check keeps the index inside the list.
    if (m_Sheet.kind == LoginSheet::Kind::Continuous && m_Sheet.day < m_Sheet.rewards.Count()) {
        const Rewards next{{RewardOf(*m_Sheet.rewards[m_Sheet.day])},
                           fmt::format("連続ログインチャレンジ{}日目\n明日も連続ログインで", m_Sheet.day),
                           false,
                           SE_NAME::POPUP};
        co_await Open<RewardWindow>(next);
    }
    say(m_After);
    Button_Close->SetActive(true);
}

}  // namespace zel
