/*
 * Shows a falling number of remaining offers that is worked out from the clock, not from
 * purchases. Init finds the zone's stored item or creates one, and OnFrame maps the elapsed share
 * of its lifetime through the curve to a number. Items are stored per player, so the count
 * continues when the zone is opened again.
 */
#include "cardGames/marketing/offers/PurchaseOfferCounting.h"

#include "common/base/Log.h"
#include "common/services/StateController.h"
#include "engine/data/Numbers.h"
#include "foundation/Wording.h"

namespace cardGames {

using engine::data::Preferences;

namespace {

constexpr auto storedList = "OffersCountDown";

}

REGISTER_COMPONENT(PurchaseOfferCounting, curve, multiplierOfferPerMin, m_countingText)

void PurchaseOfferCounting::OnCreated()
{
    // Falls back to a label on the same object; if there is none either, OnFrame does nothing.
    if (!m_countingText)
        m_countingText = Get<ui::LabelBase>();
}

void PurchaseOfferCounting::Init(const std::string& iZoneId, int64_t expires)
{
    auto items = Load();
    const auto known = std::ranges::find(items, iZoneId, &OfferCountDownItem::iZoneId);
    if (known != items.end()) {
        // The stored start, end and total are kept even if expires now differs, so reopening
        // doesn't restart the count.
        m_currentItem = *known;
    } else {
        const int64_t now = Clock::UnixSeconds();
        // With 7200 seconds left and 2 offers per minute this gives 240. The clamp turns a past
        // end into 0 and keeps large results within an int.
        const double offers = (double(expires) - double(now)) * multiplierOfferPerMin / 60;
        m_currentItem = {iZoneId, now, expires, int(std::clamp<double>(offers, 0, INT32_MAX))};
        // An expired zone is not stored, as Load would drop it again.
        if (expires >= now)
            items.push_back(*m_currentItem);
    }
    // Saved even for a known item, which removes the expired ones that Load has left out.
    Save(items);
}

void PurchaseOfferCounting::OnFrame()
{
    if (!m_countingText)
        return;
    const int64_t now = Clock::UnixSeconds();
    if (!m_currentItem || m_currentItem->iZoneId.empty() || m_currentItem->expireTime < now)
        return m_countingText->SetText("");
    const double start = double(m_currentItem->startTime);
    const double lifetime = double(m_currentItem->expireTime) - start;
    // Avoids a division by zero; the label keeps its text.
    if (lifetime < 1)
        return;
    // The previous lowest value is the upper bound, so the number can't rise if the curve does or
    // the clock is set back. After 0.6, a 0.7 stays 0.6 and a 0.5 becomes the new bound.
    m_lowestKey = std::clamp(curve.At((double(now) - start) / lifetime), 0.0, m_lowestKey);
    const int offers = m_currentItem->multiplierOffers;
    // At 0.5, a total of 240 shows 120 remaining.
    m_countingText->SetText(
        wording::Progress(int64_t(engine::data::RoundHalfEven(m_lowestKey * offers)), offers));
}

// --- the stored list

std::vector<PurchaseOfferCounting::OfferCountDownItem> PurchaseOfferCounting::Load() const
{
    std::vector<OfferCountDownItem> items;
    try {
        for (const Json& item : Json::Parse(StateController::Instance()->TextOfPlayer(storedList, "[]"))) {
            if (item["expireTime"].Long() >= Clock::UnixSeconds())
                items.push_back({item["iZoneId"].Text(), item["startTime"].Long(), item["expireTime"].Long(),
                                 item["multiplierOffers"].Int()});
        }
    } catch (const Error& error) {
        // The popup carries on with what was read, and the Save in Init replaces the unreadable
        // text.
        LogError(std::string("The stored counters of offers can't be read: ") + error.what(), Module::IMS);
    }
    return items;
}

void PurchaseOfferCounting::Save(const std::vector<OfferCountDownItem>& items) const
{
    Json list = Json::Array();
    for (const OfferCountDownItem& item : items) {
        // The names must match those that Load reads.
        list.Add(Json::Object({{"iZoneId", item.iZoneId},
                               {"startTime", item.startTime},
                               {"expireTime", item.expireTime},
                               {"multiplierOffers", item.multiplierOffers}}));
    }
    StateController::Instance()->SetOfPlayer(storedList, list.Write());
    Preferences::Instance().Save();
}

void PurchaseOfferCounting::ClearPlayerPref()
{
    // An item already held in m_currentItem goes on counting; the next Init starts a new one.
    Preferences::Instance().Delete(StateController::Instance()->OfPlayer(storedList));
}

}
