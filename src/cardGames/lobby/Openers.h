#pragma once

#include "cardGames/lobby/MetaType.h"
#include "cardGames/services/Registry.h"
#include "common/marketing/MarketingData.h"
#include "common/popups/PopupManager.h"

namespace cardGames {

class IMSBannerInjector;

// A feature's button in the lobby. The root of the view carries a class derived from LobbyFooterBaseButton.
struct LobbyFooterButtonData {
    TemplatePointer button;
    int defaultOrderNumber = 0; // Its position in the footer, unless the remote settings give an order.
};

// The extension point through which marketing and the lobby open a feature without knowing it
// (docs/extension-points.md).
struct Openers {
    using Zone = MarketingData::ZonePointer;

    // By the id of a marketing decision, the id of a zone's action, and a zone's template id.
    static inline Registry<int, std::function<void(const IMSDecision& decision)>> Decisions;
    static inline Registry<int, std::function<void(const Zone& zone, int actionParamIndex)>> Actions;
    static inline Registry<std::string, std::function<void(const Zone& zone, PopupManager::AddMode mode)>>
        Templates;

    // What fills a feature's banners, by the zone's template id, or by its action whatever the template is.
    using InjectorMaker = std::function<std::shared_ptr<IMSBannerInjector>()>;
    static inline Registry<std::string, InjectorMaker> InjectorsByTemplate;
    static inline Registry<int, InjectorMaker> InjectorsByAction;

    // The battle pass's button stands in the lobby's left panel, all others in its footer.
    static inline Registry<MetaType, LobbyFooterButtonData> FooterButtons;
    // Shows the feature's first-time introduction.
    static inline Registry<MetaType, std::function<void()>> Introductions;
    // Tells whether the player can spend gems in the feature. The header shows the gems while one says so.
    static inline Registry<MetaType, std::function<bool()>> SpendsGems;
};

}
