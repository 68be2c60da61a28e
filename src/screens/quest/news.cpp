/*
 * Fills two small windows: one that presents a piece of news and one that takes a written opinion.
 * NewsWindow first shows something it has at hand, a reward's picture or a sprite, and swaps it
 * for the server's picture if that arrives. The opinion is handed back as the window's answer.
 */
#include "screens/quest/news.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/services/template_sounds.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/reward.h"
#include "data/player/definitions.h"
#include "engine/motion/tween.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "net/connection/sys_net.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(NewsWindow, Photo, Label_Title, Label_What, Label_Go, Thing, Button_Go, OnClickGo)
FIELDS(OpinionWindow, Input_Opinion, OnClickSend)

PREVIEW(NewsWindow, News{"新機能開放！", "\"オートバトル\"が新たに開放されました", "Quest", "feature"})
PREVIEW(OpinionWindow)

void ShowRewardPicture(Sprite& sprite, const QuestIncentiveData& reward) {
    // Gold, gems and AP have fixed sprites in the common atlas; the other kinds need their data to
    // find a picture.
    switch (reward.m_Kind) {
        case INCENTIVE_KIND::GOLD:
            return sprite.Set(Atlas::Find("Common"), "gold");
        case INCENTIVE_KIND::GEM:
            return sprite.Set(Atlas::Find("Common"), "gem");
        case INCENTIVE_KIND::AP:
            return sprite.Set(Atlas::Find("Common"), "ap");
        default:
            NimbrelDef::SetIncentiveSprite(sprite, reward.m_Kind, reward.m_Data);
    }
}

void NewsWindow::OnOpen(const News& news) {
    Label_Title->text = news.title;
    Label_What->text = news.text;
    Label_Go->text = news.go;
    Button_Go->SetActive(!news.go.empty());
    Button_Go->Get<ClickSound>()->name = news.sound;
    // A reward goes before the atlas and sprite named in the news, which are then not looked at.
    if (news.reward.m_Kind != INCENTIVE_KIND::NONE)
        ShowRewardPicture(*Thing, news.reward);
    else
        Thing->Set(Atlas::Find(news.atlas), news.sprite);
    // Set after the sprite, so that the size in the news is the one that holds.
    Thing->width = news.width;
    Thing->height = news.height;
    // The texture comes later. Bound ties the callback to this window, which may be closed by
    // then.
    if (!news.picture.empty() && Sys::Net())
        Sys::Net()->GetTextureAsync(news.picture, Bound(this, [this](const Ptr<Texture>& texture) {
                                        // A failed download leaves the sprite or reward standing.
                                        if (!texture) return;
                                        Photo->texture = texture;
                                        Photo->Host().SetActive(true);
                                        Thing->Host().SetActive(false);
                                    }));
    Thing->Host().SetScale(0.4f);
    Tween::Scale(&Thing->Host(), {1, 1, 1}, 0.5f).SetEase(Ease::OutBack);
}

void OpinionWindow::OnClickSend() {
    // An empty text sends nothing and leaves the window open, without a sound.
    if (Input_Opinion->value.empty()) return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Answer(Input_Opinion->value);
}

}  // namespace zel
