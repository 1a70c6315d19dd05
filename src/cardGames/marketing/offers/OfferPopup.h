#pragma once

#include "common/marketing/MarketingData.h"
#include "common/popups/PopupManager.h"

namespace cardGames {

// Opens what marketing offers with a template: the client's part of a kind of offer. Each registers itself in
// the file that implements its popup, so that no list names them all.
class OfferOpener {
public:
    struct Request {
        MarketingData::ZonePointer zone;
        PopupManager::AddMode mode;
        PopupManager::OpenType openType = PopupManager::OpenType::Other;
    };
    using Open = std::function<void(const Request& request)>;

    OfferOpener(const char* templateId, Open open) { All()[templateId] = std::move(open); }

    // Returns false if the template is no offer's.
    static bool Call(const std::string& templateId, const Request& request)
    {
        const auto found = All().find(templateId);
        if (found == All().end())
            return false;
        found->second(request);
        return true;
    }

private:
    static std::map<std::string, Open>& All()
    {
        static std::map<std::string, Open> openers;
        return openers;
    }
};

// For a popup that needs only the zone:
//
//     const OfferPopup<IMSAPOPopup> avatarOffer("APO");
template <class Popup>
struct OfferPopup : OfferOpener {
    explicit OfferPopup(const char* templateId)
        : OfferOpener(templateId, [](const Request& request) {
              PopupManager::Instance()->Show<Popup>(request.mode, {}, request.zone);
          })
    {
    }
};

}
