// Something good has happened: a reward, a new agent, a feature that opens. Answers whether the player wants to go and
// see it.
//
//   if (co_await Open<NewsWindow>(news)) co_await leave("SceneLabo");
#pragma once

#include "data/defs/enums/agent.h"
#include "data/defs/reward.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

enum class SE_NAME : int;

void ShowRewardPicture(Sprite& sprite, const QuestIncentiveData& reward);

struct News {
    std::string title, text, atlas, sprite;
    int width = 220, height = 220;
    std::string go;                // on the button that leads there; empty: there is none
    QuestIncentiveData reward;     // its picture, in place of a sprite
    std::string picture;           // of the server, in place of both once it is here
    std::optional<SE_NAME> sound;  // of the button that leads there, if it has its own
};

class NewsWindow : public Window<> {
    COMPONENT(NewsWindow, Window<>)
    Ref<Picture> Photo;
    Ref<Label> Label_Title, Label_What, Label_Go;
    Ref<Sprite> Thing;
    Ref<SceneObject> Button_Go;

    void OnOpen(const News& news);
    void OnClickGo() { Answer(); }
};

// What the player thinks of the game, in their own words.
class OpinionWindow : public Window<std::string> {
    COMPONENT(OpinionWindow, Window<std::string>)
    Ref<class InputField> Input_Opinion;

    void OnClickSend();
};

}  // namespace zel
