#pragma once

#include "common/popups/PopupBase.h"

namespace rummy {

// A plain notice that a round or a match has ended.
class RummyTempPopup final : public PopupBase {
    COMPONENT(RummyTempPopup)

public:
    void Init(const std::string& message, bool isEndGame) { EndRound(message, isEndGame); }
    void EndRound(const std::string& message, bool isEndGame);
    void Fade() { UpdatePopupAlpha(0.5F); }

    Vector3 GetPosition() const override;
    float GetBGDarkness() const override { return m_isEndMatch ? 0 : PopupBase::GetBGDarkness(); }

private:
    Ref<ui::LabelBase> m_boldText;
    Ref<ui::LabelBase> m_normalText;
    bool m_isEndMatch = false; // It then stands lower, and leaves the result behind it undimmed.
};

}
