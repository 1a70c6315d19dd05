#pragma once

#include "features/framework/host/TollgroveBaseFeature.h"

namespace features::framework {

// Fills the labels of a feature's explanation with its translated texts, "info_1", "info_2" and so on.
class FeatureLocalizationView final : public Component, public IBaseFeatureReceiver {
    COMPONENT(FeatureLocalizationView)

public:
    void SetBaseFeature(const Ref<TollgroveBaseFeature>& baseFeature) override;

private:
    std::string m_prefix;
    std::vector<Ref<ui::LabelBase>> m_texts;
};

}
