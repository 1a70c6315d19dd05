#pragma once

#include "cardGames/services/Registry.h"
#include "common/marketing/MarketingData.h"
#include "common/popups/PopupManager.h"

namespace cardGames {

class IMSBannerInjector;

// The extension point through which marketing opens a feature without knowing it. Most features fill it by
// their description (Feature.h).
struct Openers {
    using Zone = MarketingData::ZonePointer;

    // By the id of a marketing decision, the id of a zone's action, and a zone's template id.
    static inline Registry<marketing::Decision, std::function<void(const IMSDecision& decision)>> decisions;
    static inline Registry<marketing::Action, std::function<void(const Zone& zone, int actionParamIndex)>>
        actions;
    static inline Registry<std::string, std::function<void(const Zone& zone, PopupManager::AddMode mode)>>
        templates;

    // What fills a feature's banners, by the zone's template id, or by its action whatever the template is.
    using InjectorMaker = std::function<std::shared_ptr<IMSBannerInjector>()>;
    static inline Registry<std::string, InjectorMaker> injectorsByTemplate;
    static inline Registry<marketing::Action, InjectorMaker> injectorsByAction;
};

}
