#include "engine/WorldTest.h"

#include "engine/content/Assets.h"
#include "engine/scene/SceneLoader.h"
#include "engine/scene/Template.h"

using namespace engine;

namespace viewsTest {

// Whatever is wrong with a view or a scene stands on the console: unknown classes, fields, paths,
// operations and art.
class ShippedViews : public WorldTest {
protected:
    ShippedViews() { content::SetAssetsFolder(AssetsFolder); }

    void ExpectNoErrors(const std::string& of)
    {
        std::string errors;
        for (const std::string& line : console)
            errors += line + "\n";
        if (console::ErrorCount() != m_errors)
            ADD_FAILURE() << of << "\n" << errors;
        m_errors = console::ErrorCount();
        console.clear();
    }

private:
    int m_errors = console::ErrorCount();
};

TEST_F(ShippedViews, CanBeMade)
{
    Template::ReleaseUnused();
    for (const std::string& name : Template::AllNames()) {
        if (const auto made = Template::Make(name)) {
            world.Step();
            made->Destroy();
        }
        ExpectNoErrors(name);
    }
}

TEST_F(ShippedViews, FillTheirScenes)
{
    for (const std::string& name : content::ListAssets("scenes", ".xml")) {
        SceneLoader::Load(name);
        world.Run(1);
        ExpectNoErrors(name);
    }
}

}
