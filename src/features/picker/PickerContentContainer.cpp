/*
 * Registers the container together with its two templates.
 */
#include "features/picker/PickerContentContainer.h"

namespace features::picker {

REGISTER_COMPONENT(PickerContentContainer, m_pickerPopupBase, m_pickerInfoBasePopup)

}
