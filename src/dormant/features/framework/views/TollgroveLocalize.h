#pragma once

#include "engine/ui/LabelBase.h"

namespace features::framework {

// The base of a service that translates the features' texts. Without one they stay as the templates have
// them.
class TollgroveLocalizationController : public SingleInstance<TollgroveLocalizationController> {
public:
    Event<> OnLanguageChanged;

    virtual void LoadLocalizationFromCache() = 0;
    virtual void UpdateLocalizationFromRemote() = 0;
    virtual std::vector<std::string> GetAllLanguages() const = 0;
    virtual std::vector<std::string> GetAllTermKeys() const = 0;
    virtual std::string GetTranslation(const std::string& key, int language) const = 0;

    int LanguageIndex() const; // stored on the device
    void ChangeLanguage(int language);
};

// Keeps the label of its object in the player's language.
class TollgroveLocalize final : public Component {
    COMPONENT(TollgroveLocalize)

public:
    void UpdateText();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    std::string m_termKey;
};

}
