/*
 * Holds the templates of two race popups, which are registered as the component's members and
 * handed out as read-only references.
 */
#pragma once

#include "features/framework/host/ContentContainers.h"

namespace features::race {

class RaceContentContainer final : public TollgroveContentContainerBase {
    COMPONENT(RaceContentContainer)

public:
    const TemplatePointer& RacePopupBase() const { return m_racePopupBase; }
    const TemplatePointer& RaceInfoBasePopup() const { return m_raceInfoBasePopup; }

private:
    TemplatePointer m_racePopupBase;
    TemplatePointer m_raceInfoBasePopup;
};

}
