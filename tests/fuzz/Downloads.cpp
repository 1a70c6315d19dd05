/*
 * Supplies intact samples of a view, a clip, rich text, an archive and a JPEG, and puts corrupted
 * copies of them to use. Pack zips a view, a clip and a cover picture together, so ShowView and
 * PlayClip can each replace one text and keep the other parts intact. Show then builds the result
 * on a canvas of its own, plays, clicks, draws and destroys it. It works on the current World and
 * the ScenePainter instance, which must exist by then.
 */
#include "Downloads.h"

#include "engine/bundles/Bundle.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScenePainter.h"
#include "server/net/MakeZip.h"
#include "support/MakePng.h"

#include <SDL_image.h>

namespace downloads {

using namespace engine;

// The names tie the samples together: the clip moves the nodes Art and Cells, the sprite "cover"
// is the cover.png from Pack, and the button's trigger "go" starts the clip's second state. A
// renamed node would no longer be animated.
const char* const view =
    R"xml(<image name="Offer" sprite="panel/popup" size="900 600" scale="1" turn="0" depth="0">
  <Animator clip="Clip" speed="1"/>
  <CanvasGroup alpha="1"/>
  <use template="popups/parts/Title"><change node="Text" text="Offer" at="0 4"/></use>
  <image name="Art" sprite="cover" anchor="0.1 0.1 0.5 0.9" pivot="0.5 0.5" turn="10 20 5" fill="0.8"><Shine width="40" seconds="1" pause="0"/></image>
  <grid name="Cells" cell="80 80" spacing="4 4" columns="2" size="300 200"><Mask/>
    <image sprite="icon/coin"/><image sprite="icon/gem" scale="2"/><label style="body" text="Twelve" overflow="shrink"/>
  </grid>
  <row spacing="8" size="400 80" at="0 -200"><button name="Buy" text="Buy" width="200" click="/:Animator.SetTrigger(go)"/><dots count="3" value="1"/></row>
  <emitter sprite="icon/star" rate="20" burst="5" life="1 2" speed="100 200" particleSize="20 40"/>
</image>)xml";

// A pass of idle takes 0.04 and Show runs the world for 0.05, so the loop starts over before the
// buttons are clicked. As kind is 2, the exit that needs more than 3 stays shut in the intact
// clip, and the click leads to "go".
const char* const clip = R"(<clip><whole name="kind" value="2"/>
  <state name="idle" length="0.04" loop="true"><move node="Art">0: 0 0; 0.02: 40 20 out-back</move>
    <size node="Cells">0.02: 200 100</size><fill node="Art">0: 0; 0.03: 1</fill><exit to="go" if="kind above 3"/></state>
  <state name="go" on="go"><scale>0: 1; 0.03: 2</scale><turn node="Art">0.02: 10 80 45</turn><alpha>0.01: 0.5</alpha>
    <depth node="Art">0.02: 100</depth><active node="Cells">0: false; 0.01: true</active>
    <call at="0.02">Animator.Play(idle)</call><exit to="idle"/></state>
</clip>)";

// Sizes come plain, in em and in percent, the last tag stays open, and the Hebrew letters take two
// bytes each in UTF-8, so damage can split one.
const char* const richText =
    "<material=winner><size=60>Win</size> <b><cspace=0.1em>big</cspace></b></material> "
    "<color=#FC0><size=120%><sprite=0> now</size></color> <cspace=2>שלום";

namespace {

std::string Pack(const std::string& viewText, const std::string& clipText)
{
    // Static, so the picture is encoded once and not again in each round.
    static const std::string cover = MakePng(40, 30);
    return MakeZip({{"View.xml", viewText}, {"Clip.xml", clipText}, {"cover.png", cover}});
}

void Show(const std::function<void(const Ref<SceneObject>& canvas)>& fill)
{
    const auto canvas = SceneObject::Make("Canvas");
    canvas->Add<ui::Canvas>();
    fill(canvas);
    World::Current().Run(0.05);
    for (const auto& button : canvas->GetAllBelow<ui::Button>())
        button->Click();
    World::Current().Step();
    ui::ScenePainter::Instance()->Draw();
    canvas->Destroy();
}

void ShowBundle(const std::string& archive)
{
    if (const auto made = content::Bundle("fuzz", archive).View("View"))
        Show([&](const auto& canvas) { made->Make(canvas); });
}

}

std::string Archive()
{
    return Pack(view, clip);
}

std::string Jpeg()
{
    // SDL_RWFromMem cannot grow its memory, so the whole file must fit into these bytes. The
    // surface is left blank and compresses well.
    std::string bytes(4096, '\0');
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 400, 300, 24, SDL_PIXELFORMAT_RGB24);
    SDL_RWops* stream = SDL_RWFromMem(bytes.data(), int(bytes.size()));
    IMG_SaveJPG_RW(surface, stream, 0, 80);
    // After saving, the stream's position is the length of the file. It has to be read before the
    // stream is closed, and the resize cuts off the unused zeros.
    bytes.resize(size_t(SDL_RWtell(stream)));
    SDL_RWclose(stream);
    SDL_FreeSurface(surface);
    return bytes;
}

void OpenArchive(const std::string& archive)
{
    const content::Bundle bundle("fuzz", archive);
    bundle.Sprites();
    bundle.Views();
}

void ShowView(const std::string& text)
{
    ShowBundle(Pack(text, clip));
}

void PlayClip(const std::string& text)
{
    ShowBundle(Pack(view, text));
}

void ShowRichText(const std::string& text)
{
    const auto label =
        content::Bundle("fuzz", Pack("<rich-label style='body' size='600 300'/>", clip)).View("View");
    Show([&](const Ref<SceneObject>& canvas) { label->Make<ui::RichLabel>(canvas)->SetText(text); });
}

}
