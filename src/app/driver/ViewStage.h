#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine::content {
class Bundle;
}

namespace app {

// Shows one view alone, as its template describes it: a popup through the popup manager, anything else on a
// plain backdrop. No code fills the view, so placeholders such as "{0}" get a sample number.
class ViewStage final : public engine::Component {
    COMPONENT(ViewStage)

public:
    // Replaces the view that is on the stage. The end of a name is enough while only one view has it. A view
    // of a bundle is downloaded first. Throws if there is no such view.
    static engine::Ref<ViewStage> Open(std::string_view name);
    // The shipped views, then those in the local server's bundles: "Popups/album.bundle/Album".
    static const std::vector<std::string>& AllNames();

    bool IsLoading() const { return m_isLoading; }
    // Null if the view could not be made or has gone.
    const engine::Ref<engine::SceneObject>& View() const { return m_view; }

private:
    void Download(const std::string& bundlePath, const std::string& viewName);
    void Show(const engine::TemplatePointer& view);
    void ShowOnBackdrop(const engine::Template& view);

    std::shared_ptr<const engine::content::Bundle> m_bundle;
    engine::Ref<engine::SceneObject> m_view;
    bool m_isLoading = false;
};

}
