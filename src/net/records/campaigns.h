// Campaigns, passes and collaborations, and whether they run now.
#pragma once

#include "data/defs/enums/campaign.h"
#include "engine/record/codec.h"

namespace zel {

enum class INCENTIVE_KIND : int;

struct EntityEventQuest;
struct EntityIncentive;

struct EntityCampaign {
    RECORD(EntityCampaign)
    std::string code;
    // Selects the rule for the dates: first, entry and comeback offers don't simply run from
    // start_date to end_date.
    CAMPAIGN_KIND kind{};
    std::string title, sub_text;
    int num = 0, param1 = 0;
    bool banner_flg = false;
    std::string banner_file;
    bool pop_flg = false;
    std::string pop_file, pop_file_nobutton;
    bool movie_flg = false;
    std::string movie_file, bg_file, gacha_banner_file;
    // For an entry sale these dates do another job: they decide who gets the offer, by when the
    // player's tutorial ended, and the offer then runs from that moment.
    DateTime start_date, end_date;
    List<std::string> desc_image_list, desc2_image_list;
    std::string pickup_type;
    int agent_max_pack_agent_id = 0;

    // A far-off year stands for no end: 31 December 2049 is still an ordinary end, 1 January 2050
    // is permanent. Only end_date is read, not the window of special offers.
    bool IsPermanent() const { return end_date.Split().year >= 2050; }
    // The answer depends on the clock and on the player's state, so ask again when it matters
    // instead of keeping it.
    bool IsValidDate() const;
    double GetDiffTime() const;  // seconds to its end, negative when it is over
    // `str` and the time left, or nothing when it is over.
    std::optional<std::string> GetDiffTimeLabel(const std::string& str) const;
    std::optional<std::string> GetDiffTimeDaysLabel(const std::string& str) const;
    bool IsPickupGacha() const { return kind == CAMPAIGN_KIND::PICKUP_GACHA; }
    bool IsLegendGacha() const { return kind == CAMPAIGN_KIND::LEGEND_GACHA; }
    bool IsPickupGachaCampCat() const { return kind == CAMPAIGN_KIND::PICKUP_GACHA_CAMP_CAT; }

  private:
    // From when to when, for offers that begin with something the player did.
    struct Span {
        DateTime start, end;
    };
    // Works out the window without comparing it to the present; IsValidDate and GetDiffTime do
    // that with the result.
    Span EntrySale() const;
};

// An entry of the pop-up lists, made by the client: an event or a campaign.
struct EntityCampaignEvent {
    RECORD(EntityCampaignEvent)
    Ptr<EntityEventQuest> entityEventQuest;
    Ptr<EntityCampaign> entityCampaign;
    std::string popUrl, movieUrl;

    // Leaves entityCampaign and movieUrl as they were. Use a fresh entry for each event, since a
    // campaign set earlier would still make IsCampaign true.
    void Apply(Ptr<EntityEventQuest> entity, std::string url) {
        entityEventQuest = std::move(entity);
        popUrl = std::move(url);
    }
    // Without a `movie_url` the default clears movieUrl, so no address from before stays behind.
    // entityEventQuest is left alone.
    void Apply(Ptr<EntityCampaign> entity, std::string url, std::string movie_url = "") {
        entityCampaign = std::move(entity);
        popUrl = std::move(url);
        movieUrl = std::move(movie_url);
    }
    // False also for an entry that hasn't been filled yet, so it doesn't prove that
    // entityEventQuest is set.
    bool IsCampaign() const { return entityCampaign != nullptr; }
};

struct EntityCollaboMissionIncentive {
    RECORD(EntityCollaboMissionIncentive)
    std::string target_file_name;
    int target_count = 0;
    INCENTIVE_KIND kind{};
    int data = 0, count = 0;
};

struct EntityCollaboMission {
    RECORD(EntityCollaboMission)
    int mission_id = 0;
    std::string desc;
    bool is_clear = false;
    List<Ptr<EntityCollaboMissionIncentive>> incentives;
};

struct EntityCollaboData {
    RECORD(EntityCollaboData)
    std::string app_name, id_name, result_date, incentive_name, mission_code, url, connect_id;
    bool is_first = false;
    List<Ptr<EntityCollaboMission>> my_mission_list, target_mission_list;
};

// What a player gets who was away for long.
struct EntityComeback {
    RECORD(EntityComeback)
    int incentive_count = 0, elapsed_day = 0, type = 0, status = 0;
    // Both comeback offers, the sale and the gacha, count their hours from here.
    DateTime start_date;
    std::string last_login_date;
    // An offer is open while its open value is above 0 and its buy value is 0: with 1 and 0 it can
    // run, with 1 and 1 it is closed. Sale and gacha are judged separately.
    int limited_sale_open = 0, limited_sale_buy = 0, limited_gacha_open = 0, limited_gacha_buy = 0;
    bool insert_incentived = false;
    List<Ptr<EntityIncentive>> comeback_incentives;
};

struct EntityPassIncentive {
    RECORD(EntityPassIncentive)
    std::string group, pass_name;
    int pass_step = 0, pass_remaining = 0;
    List<Ptr<EntityIncentive>> incentives;
};

struct EntityPremiumPass {
    RECORD(EntityPremiumPass)
    int term = 0;
    // Both ends count as part of the term.
    DateTime start_date, end_date;
    List<Ptr<EntityIncentive>> incentives;

    bool IsValidDate() const;
    // Seconds until end_date, negative once the pass is over; start_date plays no part.
    double GetDiffTime() const;
    std::optional<std::string> GetDiffTimeDaysLabel(const std::string& str) const;
};

}  // namespace zel
