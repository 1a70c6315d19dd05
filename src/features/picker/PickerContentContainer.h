/*
 * Holds the templates of the picker's screen and of its info popup, which the controller fetches
 * in FindScreen and FindInfo.
 */
#pragma once

#include "features/framework/host/ContentContainers.h"

namespace features::picker {

// The picker's views.
class PickerContentContainer final : public TollgroveContentContainerBase {
    COMPONENT(PickerContentContainer)

public:
    const TemplatePointer& PickerPopupBase() const { return m_pickerPopupBase; }
    const TemplatePointer& PickerInfoBasePopup() const { return m_pickerInfoBasePopup; }

private:
    TemplatePointer m_pickerPopupBase;
    TemplatePointer m_pickerInfoBasePopup;
};

}
