#pragma once

#include "engine/scene/Template.h"

namespace features::framework {

// The base of the lists of a feature's views. Each is a component with one field for each view, and the host
// finds its template by the name of its class.
class TollgroveContentContainerBase : public Component {
    COMPONENT(TollgroveContentContainerBase)
};

// The views that all features use.
class SharedContentContainer final : public TollgroveContentContainerBase {
    COMPONENT(SharedContentContainer)

public:
    const TemplatePointer& GoodView() const { return m_goodView; }
    const TemplatePointer& AvatarView() const { return m_avatarView; }
    // The host's frame around a feature's screen. It has a component that implements ITollgrovePopupRef.
    const TemplatePointer& OverlayWrapper() const;

private:
    TemplatePointer m_goodView;
    TemplatePointer m_avatarView;
    TemplatePointer m_overlayWrapper;
};

}
