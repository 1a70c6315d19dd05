/*
 * Looks up one numbered translation for each label in the current language, once the view receives
 * its feature.
 */
#include "dormant/features/framework/views/FeatureLocalizationView.h"

#include "dormant/features/framework/views/TollgroveLocalize.h"

namespace features::framework {

REGISTER_COMPONENT(FeatureLocalizationView, m_prefix, m_texts)

void FeatureLocalizationView::SetBaseFeature(const Ref<TollgroveBaseFeature>&)
{
    const auto translations = TollgroveLocalizationController::Instance();
    // Keys count from 1, so m_texts[0] gets "info_1" for the prefix "info". Without a localization
    // controller the labels keep their texts.
    for (size_t i = 0; translations && i < m_texts.size(); ++i)
        m_texts[i]->SetText(
            translations->GetTranslation(Format("{0}_{1}", m_prefix, i + 1), translations->LanguageIndex()));
}

}
