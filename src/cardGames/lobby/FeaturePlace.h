#pragma once

#include "cardGames/services/Registry.h"

namespace cardGames {

// A place in a view that several features share, with a name of its own. When the shared view is created, the
// place is filled with the view that a feature has added for it, and without one it stays empty.
//
//     FeaturePlace::views.Add(this, "Piggy", Template::Find("piggy/PiggyHeaderView"));
class FeaturePlace final : public Component {
    COMPONENT(FeaturePlace)

public:
    static inline Registry<std::string, TemplatePointer> views;

protected:
    void OnCreated() override;

private:
    std::string m_of;
};

}
