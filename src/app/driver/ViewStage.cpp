/*
 * Puts one named view on a stage of its own, replacing the one before. Open resolves the name,
 * builds a canvas with a backdrop, and sends a shipped view straight to Show, a bundle's view
 * through Download first. Show then asks the popup manager for a popup and makes anything else
 * below the stage. Both ways end by storing the made object in m_view and putting sample numbers
 * into its labels.
 */
#include "app/driver/ViewStage.h"

#include "common/base/Deployment.h"
#include "common/popups/PopupManager.h"
#include "engine/bundles/BundleLoader.h"
#include "engine/content/Assets.h"
#include "engine/core/Console.h"
#include "engine/data/Collections.h"
#include "engine/data/Xml.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LabelChecks.h"

#include <fstream>

namespace app {

using namespace engine::aliases;
using common::PopupManager;
using engine::content::BundleLoader;
namespace fs = std::filesystem;

REGISTER_COMPONENT(ViewStage)

namespace {

// The slash belongs to it, so that it matches a folder and also marks where a full name splits
// into bundle and view.
constexpr std::string_view bundleEnding = ".bundle/";
constexpr Colour backdrop{0.17F, 0.41F, 0.31F, 1};

std::vector<std::string> BundleViewNames()
{
    std::vector<std::string> names;
    const fs::path content = engine::content::AssetsFolder() / "../server/content";
    std::error_code ignored;
    // With the error code, a missing content folder gives an empty list instead of an exception.
    for (const auto& entry : fs::recursive_directory_iterator(content, ignored)) {
        const std::string name = entry.path().lexically_relative(content).replace_extension().string();
        if (entry.path().extension() != ".xml" || name.find(bundleEnding) == name.npos)
            continue;
        // Clips are XML files in the bundles too, and only the root element tells them from views.
        std::ifstream file(entry.path());
        if (engine::data::ParseXml(std::string(std::istreambuf_iterator<char>(file), {}), name).name !=
            "clip")
            names.push_back(name);
    }
    std::ranges::sort(names);
    return names;
}

// An exact name wins even if longer names end with it. Otherwise the ending must follow a slash:
// "Album" finds "Popups/album.bundle/Album", but not "Popups/OldAlbum".
std::string FullName(std::string_view name)
{
    std::vector<std::string> found;
    for (const std::string& each : ViewStage::AllNames()) {
        if (each == name)
            return each;
        if (each.ends_with("/" + std::string(name)))
            found.push_back(each);
    }
    if (found.size() != 1)
        throw Error(found.empty() ? "no view is called " + std::string(name)
                                  : "several views have that name: " + engine::data::Join(found, ", "));
    return found.front();
}

bool IsPopup(const Template& view)
{
    // The draft is enough to decide this, before anything is made. Component names without a known
    // class are passed over.
    return std::ranges::any_of(view.Draft().components, [](const engine::PartDraft& component) {
        const auto* type = engine::ClassInfo::Find(component.name);
        return type && type->IsA(typeid(common::PopupBase));
    });
}

void FillPlaceholders(const SceneObject& view)
{
    for (const auto& label : view.GetAllBelow<ui::LabelBase>(true)) {
        std::string text = label->Text();
        // "{0} of {1}" becomes "12 of 12", and "{0:N0}" becomes "12" as well. A brace without a
        // digit after it stays as it is.
        for (size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1))
            if (const size_t close = text.find('}', open);
                close != text.npos && std::isdigit(uint8_t(text[open + 1])))
                text.replace(open, close - open + 1, "12");
        label->SetText(text);
    }
}

}

const std::vector<std::string>& ViewStage::AllNames()
{
    // Gathered at the first call and kept, so views added while the program runs are not found.
    static const std::vector<std::string> names = [] {
        auto all = Template::AllNames();
        // The services are always there, and there must be no second set.
        std::erase_if(all, [](const std::string& name) {
            return name == "Services" || name.starts_with("services/") || name.ends_with("/Services");
        });
        std::ranges::copy(BundleViewNames(), std::back_inserter(all));
        return all;
    }();
    return names;
}

Ref<ViewStage> ViewStage::Open(std::string_view name)
{
    // Resolved first, so that an unknown name throws while the previous view still stands.
    const std::string fullName = FullName(name);
    if (const auto previous = engine::FindFirst<ViewStage>()) {
        // A popup is made by the popup manager and not below the stage, so the view is destroyed
        // separately.
        engine::Destroy(previous->m_view);
        previous->Object()->Destroy();
    }
    const auto object = SceneObject::Make("Stage");
    object->SetAnchors({0, 0}, {1, 1});
    object->SetSizeDelta({});
    object->Add<ui::Canvas>();
    object->Add<ui::Image>()->SetColour(backdrop);

    const auto stage = object->Add<ViewStage>();
    // "Popups/album.bundle/Album" splits into the path "Popups/album.bundle", without the slash,
    // and the view "Album".
    if (const size_t ending = fullName.find(bundleEnding); ending != fullName.npos)
        stage->Download(fullName.substr(0, ending + bundleEnding.size() - 1),
                        fullName.substr(ending + bundleEnding.size()));
    else
        stage->Show(Template::Find(fullName));
    return stage;
}

void ViewStage::Download(const std::string& bundlePath, const std::string& viewName)
{
    const std::string address = common::Deployment::Current().contentUrl + bundlePath;
    const auto arrived = [this, viewName](const engine::content::BundleAnswer& answer) {
        m_isLoading = false;
        m_bundle = answer.bundle;
        if (m_bundle)
            Show(m_bundle->View(viewName));
        else
            engine::console::Error(answer.error);
    };
    // Set before the load begins, since the answer clears it.
    m_isLoading = true;
    // The version below is the same at each download, so it cannot tell a changed bundle from one
    // loaded earlier.
    BundleLoader::ForgetAllVersions(address);
    BundleLoader::Instance()->Load(address, engine::content::BundleVersion("stage"),
                                   WhileAlive(this, arrived));
}

void ViewStage::Show(const TemplatePointer& view)
{
    if (!view)
        return;
    // For a popup, m_view is set once the manager's callback runs, so View() can still be null
    // until then.
    if (IsPopup(*view))
        PopupManager::Instance()->AddPopupToQueue(view, PopupManager::AddMode::ShowAndRemove, {}, false,
                                                  WhileAlive(this, [this](const Ref<SceneObject>& popup) {
                                                      m_view = popup;
                                                      FillPlaceholders(*popup);
                                                  }));
    else
        ShowOnBackdrop(*view);
}

void ViewStage::ShowOnBackdrop(const Template& view)
{
    m_view = view.Make(Object());
    if (!m_view)
        return;
    m_view->SetActive(true);
    FillPlaceholders(*m_view);
    if (m_view->AnchorMin() == Vector2{0, 0} && m_view->AnchorMax() == Vector2{1, 1})
        return;

    // A part of another view has no place of its own on the screen.
    Object()->Add<ui::SkipLabelChecks>()->only = {ui::LabelCheck::Screen};
    const Rect bounds = engine::Screen::BoundsOf(*m_view);
    const Vector2 screen = engine::Screen::Size();
    // A view that lies wholly on the screen keeps its place. Otherwise its centre moves to the
    // screen's: with a screen of 1000 by 600 and a centre at (-100, 300), it shifts by (600, 0).
    if (bounds.x < 0 || bounds.y < 0 || bounds.Right() > screen.x || bounds.Top() > screen.y)
        m_view->SetAnchoredPosition(m_view->AnchoredPosition() + screen * 0.5F - bounds.Centre());
}

}
