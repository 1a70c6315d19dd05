#pragma once

#include "engine/motion/Curve.h"

namespace cardGames {

// A counter for downloaded content, such as "112/ 150", that falls towards zero over the lifetime of a zone.
// Its start is kept on the device, so that the count goes on when the offer is opened again.
class PurchaseOfferCounting final : public Component {
    COMPONENT(PurchaseOfferCounting)

public:
    void Init(const std::string& iZoneId, int64_t expires); // in Unix seconds
    void ClearPlayerPref();

    motion::Curve curve{{{0, 1}, {1, 0}}}; // the share that is left, by the share of the time that has passed
    int multiplierOfferPerMin = 5;

private:
    struct OfferCountDownItem {
        std::string iZoneId;
        int64_t startTime;
        int64_t expireTime;
        int multiplierOffers; // the starting count
    };

    void OnCreated() override;
    void OnFrame() override;
    std::vector<OfferCountDownItem> Load() const; // without the expired items
    void Save(const std::vector<OfferCountDownItem>& items) const;

    Ref<ui::LabelBase> m_countingText;
    std::optional<OfferCountDownItem> m_currentItem;
    double m_lowestKey = 1;
};

}
