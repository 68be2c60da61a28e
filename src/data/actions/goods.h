// What the shop sells for money, and what it brings once it is paid for.
//
//   const std::optional<Goods> goods = FindGoods("gem_1");
//   Perform(TakeGoods{*goods});
#pragma once

#include "data/actions/action.h"
#include "data/actions/rewards.h"
#include "data/defs/params/purchase.h"

namespace zel {

enum class AGENT_ID : int;
enum class REQUIRE_CAP_TYPE : int;

struct Goods {
    REQUIRE_CAP_TYPE type{};
    IAPProductBaseParam product;
    std::string name, about, campaign, picture;
    int most = -1;          // so often they may be bought; -1: always
    bool is_daily = false;  // each day anew
    bool is_on_web_only = false;
    List<QuestIncentiveData> things;
};

List<Goods> GoodsOf(REQUIRE_CAP_TYPE type);
std::optional<Goods> FindGoods(const std::string& integrated_id);
bool IsAgentPack(const std::string& campaign);  // it holds what one agent needs, and some their own arms
AGENT_ID AgentOfPack(const std::string& campaign);

struct TakeGoods {
    Goods goods;
    Refusal Check(const UserGameData&) const { return {}; }  // they are paid for
    Received Do(UserGameData& player) const;
};

}  // namespace zel
