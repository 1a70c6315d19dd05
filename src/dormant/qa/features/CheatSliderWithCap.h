#pragma once

namespace qa {

// Tells beside the slider of its object what a tester has chosen: "Tier : 3". Other settings of a tester's
// own page are plain dropdowns and toggles.
class CheatSliderWithCap final : public Component {
    COMPONENT(CheatSliderWithCap)

public:
    int Value() const;

protected:
    void OnCreated() override;

private:
    void ShowValue();

    std::string m_setting; // "maxTier" reads "Max Tier"
    int m_minValue = 0;
    int m_maxValue = 0;
    Ref<ui::LabelBase> m_caption;
};

}
