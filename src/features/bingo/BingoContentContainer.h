/*
 * Holds the templates that the controller's FindScreen and FindInfo return.
 */
#pragma once

#include "features/framework/host/ContentContainers.h"

namespace features::bingo {

// The views that bingo opens.
class BingoContentContainer final : public TollgroveContentContainerBase {
    COMPONENT(BingoContentContainer)

public:
    TemplatePointer bingoPopupBase;
    TemplatePointer bingoInfoBasePopup;
};

}
