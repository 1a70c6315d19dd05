#pragma once

#include "features/monopoly/views/MonopolyPart.h"

namespace features::monopoly {

// The button that opens the pen for a video, for a host that shows videos there.
class MonopolyPrisonAdView final : public MonopolyPart {
    COMPONENT(MonopolyPrisonAdView)

public:
    void OnClick() { WatchPrisonAd(); }

private:
    static constexpr const char* location = "F5";

    void OnModelSet() override;
    bool IsPrisonAdAvailable() const;
    void UpdateView();
    Task<> WatchPrisonAd();

    Ref<ui::Button> m_watchAdButton;
};

}
