/*
 * Holds two view templates and lends them out as references to its own fields, which are valid
 * only while the container exists.
 */
#pragma once

#include "features/framework/host/ContentContainers.h"

namespace features::miniGame {

// The mini game's views.
class MiniGameContentContainer final : public TollgroveContentContainerBase {
    COMPONENT(MiniGameContentContainer)

public:
    const TemplatePointer& MiniGameView() const { return m_miniGameView; }
    const TemplatePointer& MiniGameInfoView() const { return m_miniGameInfoView; }

private:
    TemplatePointer m_miniGameView;
    TemplatePointer m_miniGameInfoView;
};

}
