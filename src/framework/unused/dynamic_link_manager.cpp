/*
 * Logs what happened with a link as an analytics event, and makes no links itself.
 */
#include "framework/unused/dynamic_link_manager.h"

#include "framework/core/analytics/analytics_manager.h"

namespace lumo {

std::string DynamicLinkManager::CreateDynamicLink(const std::string&, const std::string&, const std::string&,
                                                  const std::string&) {
  return "";
}

void DynamicLinkManager::Analytics_InstalledDynamicLink(const std::string& action, const std::string& fromID,
                                                        const std::string& testID) {
  // The two IDs travel as "aid" and "tid"; a renamed key would part new events from those already
  // logged.
  AnalyticsManager::LogEvent(action, GameParameterBuilder().Add("aid", fromID).Add("tid", testID));
}

}  // namespace lumo
