#include "app/links/game_promotion_logger.h"
#include "engine/net/http.h"
#include "launch.h"

namespace lumo {

class CampaignLinks : public testing::Test, protected Parent {
 protected:
  static std::string LinkWith(const std::string& json) {
    return "com.lumo.toddler://open?linkData=" + Http::Encode(ToBase64(json));
  }
  static std::string Campaign(const std::string& id) {
    return LinkWith(R"({"EventDictionary": {"ad_once": {"by_repeat": "poster"}, "ad_repeat_each_repeat": {}},
                        "PropertyDictionary": {"source": "fair"}, "EventID": ")" +
                    id + "\"}");
  }
  long Sent(const std::string& event) {
    return std::ranges::count_if(Events(), [&](auto& each) { return each.starts_with(event); });
  }
};

TEST_F(CampaignLinks, EachCampaignCountsOnceUnlessItAsksForMore) {
  Files::Write("cloud/dynamic_links.txt", Campaign("spring") + "\n");
  StartEdition(player, "minigames");
  EXPECT_EQ(Sent("ad_once poster"), 1);
  for (auto id : {"spring", "autumn"}) DeviceServices::ReceiveLink(Campaign(id));
  LeaveAndComeBack();
  EXPECT_EQ(Sent("ad_once poster"), 2);
  EXPECT_EQ(Sent("ad_each"), 3);
  EXPECT_EQ(Preferences::GetString("DL_P_autumn_source"), "fair");
  EXPECT_THAT(player.errors, testing::IsEmpty());
}

TEST_F(CampaignLinks, ABrokenLinkSendsNothing) {
  StartEdition(player, "minigames");
  const std::pair<std::string, size_t> cases[] = {
      {"com.lumo.toddler://open?other=1", 0},
      {"com.lumo.toddler://open?linkData=!!", 2},
      {LinkWith("{broken"), 2},
      {LinkWith("null"), 1},
      {LinkWith(R"({"EventDictionary": {"ad_once": {}}, "PropertyDictionary": null})"), 2}};
  for (auto& [link, errorLines] : cases) {
    player.errors.clear();
    DeviceServices::ReceiveLink(link);
    EXPECT_EQ(Sent("ad_"), 0) << link;
    EXPECT_EQ(player.errors.size(), errorLines) << link;
  }
}

TEST_F(CampaignLinks, WhatIsWrittenForALinkIsReadFromIt) {
  DynamicLinkData campaign{"summer", {{"source", "fair"}}, {{"ad_seen", {}}}};
  campaign.DynamicEventsList[0].AddProperty("by", "poster");
  EXPECT_EQ(DynamicLinkData::FromJson(campaign.ToJson()).ToString(), "source: fair\nad_seen\n  by: poster\n");
  StartEdition(player, "minigames");
  DeviceServices::ReceiveLink(LinkWith(campaign.ToJson().ToText()));
  EXPECT_EQ(Sent("ad_seen poster"), 1);
  campaign.DynamicEventsList[0].AddProperty("by", "radio");
  EXPECT_THROW(campaign.ToJson(), std::runtime_error);
}

}  // namespace lumo
