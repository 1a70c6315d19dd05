/*
 * Holds the templates of two popups and hands them out by const reference, so those references are
 * valid only while the container lives.
 */
#pragma once

#include "features/framework/host/ContentContainers.h"

namespace features::monopoly {

// The board game's views.
class MonopolyContentContainer final : public TollgroveContentContainerBase {
    COMPONENT(MonopolyContentContainer)

public:
    const TemplatePointer& MonopolyPopupBase() const { return m_monopolyPopupBase; }
    const TemplatePointer& MonopolyInfoBasePopup() const { return m_monopolyInfoBasePopup; }

private:
    TemplatePointer m_monopolyPopupBase;
    TemplatePointer m_monopolyInfoBasePopup;
};

}
