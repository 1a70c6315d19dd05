#pragma once

#include "features/framework/host/ContentContainers.h"

namespace features::race {

class RaceContentContainer final : public TollgroveContentContainerBase {
    COMPONENT(RaceContentContainer)

public:
    const TemplatePointer& RacePopupBase() const { return racePopupBase; }
    const TemplatePointer& RaceInfoBasePopup() const { return raceInfoBasePopup; }

private:
    TemplatePointer racePopupBase;
    TemplatePointer raceInfoBasePopup;
};

}
