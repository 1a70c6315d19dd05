/*
 * Registers two ways in which the gift calendar reaches the player's account, buying it and
 * claiming its first gift, each with the request it hinges on and the clicks that lead there. The
 * claim starts from an account that already owns the calendar.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

void BuyTheCalendar(server::LocalServer& server)
{
    // Writes the purchase straight into the account, with nothing claimed yet, so the clicks can
    // go from the banner to day 1 without the store.
    server.Change(app::Driver::playerId, [](server::Player& account) {
        account.records["calendar"]
            .Set("bought", engine::Clock::UnixSeconds())
            .Set("claimed", server::Json::Array());
    });
}

const RegisteredCoinPath calendarGift({.name = "CalendarGift",
                                       .step = "/api/claimDynamicBonus",
                                       .act = Clicks({"GiftCalendarBanner/ActionButton", "Day[Day 1]/Claim"}),
                                       .prepare = BuyTheCalendar,
                                       .features = {"giftCalendar"}});
const RegisteredCoinPath
    calendar({.name = "Calendar",
              .step = "/api/purchase",
              .act = Clicks({"GiftCalendarBanner/ActionButton", "Calendar/Activate", "TestStoreDialog/Buy"}),
              .features = {"giftCalendar"}});

}
