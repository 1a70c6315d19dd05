#pragma once

#include "engine/scene/Template.h"

namespace features::framework {

// How a feature's screen joins the host's popups.
enum class TollgrovePopupAddMode {
    AddToQueueStart,
    AddToQueueEnd,
    ShowImmediatelyAndRemoveOther,
    ShowImmediatelyAndKeepOther,
    ShowImmediatelyAndCloseAllOthers,
    ShowImmediatelyOverCurrent
};

// A feature's screen that the host shows. A component of the host implements it, so a Ref to it reads as null
// once the screen is gone.
class ITollgrovePopupRef {
public:
    virtual ~ITollgrovePopupRef() = default;

    virtual void Close() = 0;
    virtual void AddContent(const TemplatePointer& content) = 0;
    virtual Ref<SceneObject> Content() const = 0;    // the feature's part of the screen
    virtual Ref<SceneObject> GameObject() const = 0; // the whole screen

    // Raised once when the screen disappears, whoever has closed it: the feature, another popup or a lost
    // session.
    Event<> Closed;
    // The player has pressed the back key. The host closes the screen itself if nothing handles this.
    Event<> BackClicked;
};

}
