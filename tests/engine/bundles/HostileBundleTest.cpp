/*
 * Feeds bundles with oversized, malformed or disallowed content and checks that each is refused or
 * cut off with the right message. The helpers at the top write WAV and PNG bytes by hand, since
 * the files must lie about themselves in exact places. Some limits make the bundle's constructor
 * throw, while others show only when a view or clip is asked for, made or run. Those leave a null
 * or a reduced view and a line in the console.
 */
#include "engine/bundles/Bundle.h"

#include "engine/WorldTest.h"
#include "engine/data/Gzip.h"
#include "engine/motion/Animator.h"
#include "engine/render/Window.h"
#include "engine/sound/SoundClip.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/ScenePainter.h"
#include "engine/ui/Theme.h"
#include "server/net/MakeZip.h"
#include "support/ErrorText.h"
#include "support/MakePng.h"

#include <sys/resource.h>

namespace engine::content {

namespace {

using namespace std::string_literals;
using Files = std::vector<std::pair<std::string, std::string>>;

// Stands for any class of the game that is not on the allow-list.
class Treasury final : public Component {
    COMPONENT(Treasury)

public:
    void Open() { isOpen = true; }

    bool isOpen = false;
};

// Registered along with Open, so that a refusal comes from the list and not from an unknown name.
REGISTER_COMPONENT(Treasury, Open)

// Repeats a text with each "#" replaced by a running number.
std::string Repeat(int count, const std::string& text)
{
    // Two rounds of "a#='' " give "a0='' a1='' ". The number keeps names distinct, as XML forbids
    // an attribute twice.
    std::string all;
    for (int i = 0; i < count; ++i)
        for (const char letter : text)
            all += letter == '#' ? std::to_string(i) : std::string(1, letter);
    return all;
}

std::string LittleEndian(uint32_t value)
{
    // Each cast keeps the low 8 bits: 8000 is 0x1F40 and gives 40 1F 00 00. The braces make a
    // string of four characters, zeros included.
    return {char(value), char(value >> 8), char(value >> 16), char(value >> 24)};
}

std::string BigEndian(uint32_t value)
{
    return {char(value >> 24), char(value >> 16), char(value >> 8), char(value)};
}

// Mono. A frame has one sample for each channel.
std::string Wav(uint32_t rate, uint32_t bytes, char bytesInFrame = 1, char bitsInSample = 8)
{
    // The size after RIFF leaves out the first 8 of the header's 44 bytes, hence 36 more than the
    // data. The "s" suffix keeps the zero bytes inside the literals, which would otherwise end
    // them.
    return "RIFF" + LittleEndian(36 + bytes) + "WAVEfmt \x10\0\0\0\1\0\1\0"s + LittleEndian(rate) +
           LittleEndian(rate) + bytesInFrame + '\0' + bitsInSample + "\0data"s + LittleEndian(bytes) +
           std::string(bytes, '\x80');
}

std::string PngClaiming4096()
{
    // Width and height stand at bytes 16 to 23, after the signature (8), the length (4) and the
    // type (4). Only the claim grows to 4096 by 4096; the file stays small.
    return MakePng(9).replace(16, 8, "\0\0\x10\0\0\0\x10\0"s);
}

// Each text takes 8 KB and unpacks to almost 8 MB, the most that the decoder accepts.
std::string PngWithTexts(int count)
{
    // The format wants another frame around the packed data than gzip's of 10 and 8 bytes. Its checksum of so
    // many equal letters is 1.
    const std::string gzip = data::Gzip(std::string(120 * 65521, 'x'));
    // A compressed text chunk: keyword, zero, method, zlib header, packed data, checksum. 65521 is
    // the modulus of that checksum, so a length that is a multiple of it brings both of its sums
    // back to their start, 1 and 0.
    const std::string chunk = "zTXtTitle\0\0\x78\x9C"s + gzip.substr(10, gzip.size() - 18) + BigEndian(1);
    // The length leaves out the 4 letters of the type, but the checksum covers them.
    const std::string text = BigEndian(uint32_t(chunk.size() - 4)) + chunk + BigEndian(data::Checksum(chunk));
    // Signature 8, length and type 8, header 13, checksum 4. The header must stay the first chunk,
    // so texts go in behind it.
    constexpr size_t endOfHeader = 33;
    std::string image = MakePng(9);
    for (int i = 0; i < count; ++i)
        image.insert(endOfHeader, text);
    return image;
}

class HostileBundle : public WorldTest {
protected:
    static Ref<SceneObject> Make(const Files& files, SceneObject* parent = nullptr)
    {
        // Builds the first view, so callers put its file first. The bundle is gone when this
        // returns, and the view must stand without it.
        return Bundle("b", MakeZip(files)).Views().at(0)->Make(parent);
    }
};

TEST_F(HostileBundle, IsRefusedBeforeAnythingIsDecoded)
{
    Files manyImages;
    // Together they claim 5 * 4096 * 4096 = 83,886,080 pixels.
    for (const char* name : {"a.png", "b.png", "c.png", "d.png", "e.png"})
        manyImages.emplace_back(name, PngClaiming4096());
    Files manyViews;
    // Nine files of 250,009 bytes, each a single node: the sum of the text counts, not the nodes.
    for (int i = 0; i < 9; ++i)
        manyViews.emplace_back(std::to_string(i) + ".xml", "<object/>" + std::string(250'000, ' '));
    // A baseline frame header of 11 bytes for one pixel of one channel.
    const std::string smallFrame = "\xFF\xC0\0\x0B\x08\0\1\0\1\1\1\x11\0"s;
    // Files with a part of the error they must cause. The images include one with a chunk ahead of
    // the PNG header, a JPEG marker that has no length of its own, and an arithmetic-coded frame
    // (C9). The long sound has 8000 * 601 frames of one byte, which is 601 seconds.
    const std::pair<Files, const char*> cases[] = {
        {{{"a.png", R"(<svg width="9" height="9"/>)"}}, "neither a PNG nor a JPEG"},
        {{{"a.png", PngClaiming4096().insert(8, "\0\0\0\x08teSt\0\0\0\1\0\0\0\1crc!"s)}}, "neither a PNG"},
        {{{"a.jpg", "\xFF\xD8\xFF\xD0\0\4xx"s + smallFrame}}, "neither a PNG"},
        {{{"a.jpg", "\xFF\xD8" + std::string(smallFrame).replace(1, 1, "\xC9")}}, "neither a PNG"},
        {{{"a.jpg", "\xFF\xD8" + smallFrame + Repeat(1001, "\xFF\xDA")}}, "too many scans"},
        {manyImages, "images are too large"},
        {{{"a.wav", Wav(1, 100'000)}}, "1 Hz"},
        {{{"a.wav", Wav(8000, 8000 * 601)}}, "sounds are too long"},
        {{{"a.wav", Wav(8000, 4000, 1, 24)}}, "wrong frame size"},
        {{{"a.wav", "MThd"}}, "no WAV"},
        {{{"a.wav", "OggS"}}, "no WAV"},
        {{{"a.xml", "<object " + Repeat(3000, "a#='' ") + "/>"}}, "too many attributes"},
        {{{"a.xml", "<object>" + Repeat(40'000, "<object/>") + "</object>"}}, "too large"},
        {manyViews, "XML files are too large"},
    };
    for (const auto& each : cases) {
        // Constructing the bundle is enough to throw; no entry is asked for.
        const std::string error = ErrorText([&] { Bundle("b", MakeZip(each.first)); });
        EXPECT_NE(error.find(each.second), error.npos) << each.second << ", but: " << error;
    }
    // Each holds 4000 frames at 8000 a second. The second claims frames of one byte but has
    // samples of two; taken at its word it would last a whole second.
    const std::string soundsOfHalfASecond[] = {
        Wav(8000, 4000),
        Wav(8000, 8000, 1, 16), // Some programs write such a frame size.
        Wav(8000, 12'000, 3, 24),
    };
    for (const std::string& each : soundsOfHalfASecond)
        EXPECT_NEAR(Bundle("b", MakeZip({{"a.wav", each}})).Sound("a")->Length(), 0.5, 0.01);
}

TEST_F(HostileBundle, TextsInAnImageAreNotUnpacked)
{
    // Linux gives this peak in kilobytes. It never falls, so a difference shows only growth beyond
    // all earlier use.
    const auto peakMegabytes = [] {
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        return usage.ru_maxrss >> 10;
    };
    // Built before the first measurement, so its own memory does not count. Unpacked and kept, the
    // texts would take some 786 MB.
    const std::string archive = MakeZip({{"a.png", PngWithTexts(100)}});
    const auto before = peakMegabytes();
    EXPECT_TRUE(Bundle("b", archive).Sprite("a"));
    EXPECT_LT(peakMegabytes() - before, 100);
}

TEST_F(HostileBundle, ViewsAndClipsThatGrowWithoutBoundAreNull)
{
    // Each view uses the next one four times, so V18 would appear 4^18 times, over 68 billion. No
    // view uses itself, so a check for circles would not help.
    Files files;
    for (int i = 0; i < 19; ++i) {
        const std::string use = "<use template='V" + std::to_string(i + 1) + "'/>";
        files.emplace_back("V" + std::to_string(i) + ".xml", "<object>" + Repeat(4, use) + "</object>");
    }
    EXPECT_FALSE(Bundle("b", MakeZip(files)).View("V0"));
    EXPECT_TRUE(Logged("views and clips are too large"));

    const std::string clip = "<clip>" + Repeat(5000, "<state name='s#' on='t'/>") + "</clip>";
    EXPECT_FALSE(Bundle("b", MakeZip({{"C.xml", clip}})).Clip("C"));
    EXPECT_TRUE(Logged("too many states"));
}

TEST_F(HostileBundle, ViewsCarryOnlyListedClasses)
{
    const auto view = Make({{"V.xml", "<image><Treasury/><use template='Part'/></image>"},
                            {"Part.xml", "<object><Treasury/></object>"}});
    // The view is still built; only the class is left out, both from the view and from its
    // template.
    EXPECT_TRUE(view->Get<ui::Image>());
    EXPECT_TRUE(view->GetAllBelow<Treasury>(true).empty());
    EXPECT_TRUE(Logged("Treasury is not listed in config/downloadable-classes.txt"));
}

TEST_F(HostileBundle, ClipsCallOnlyListedClasses)
{
    const auto view = Make({{"V.xml", "<object><Animator clip='C'/><object name='Slot'/></object>"},
                            {"C.xml", "<clip><state name='s'><call>Slot:Open</call></state></clip>"}});
    // Added after the view is made, so the clip's call does find an Open by that name and must
    // still refuse it.
    const auto putInByTheGame = view->Find("Slot")->Add<Treasury>();
    m_world.Run(0.1);
    EXPECT_FALSE(putInByTheGame->isOpen);
    EXPECT_TRUE(Logged("takes the call"));
}

TEST_F(HostileBundle, NamesStayInsideTheAssets)
{
    // Each of these files exists.
    Make({{"V.xml", "<object><use template='../views/popups/parts/Title'/>"
                    "<Animator clip='../clips/store/Pages'/></object>"}});
    // As the files exist, these messages mean that the names themselves were refused.
    EXPECT_TRUE(Logged("no template \"../views"));
    EXPECT_TRUE(Logged("no clip clips/../clips"));
}

TEST_F(HostileBundle, ShippedTemplatesKeepTheirOwnArt)
{
    // Templates kept from other tests would hide which art they were built with, so they are let
    // go here and again before the bundle uses this one.
    Template::ReleaseUnused();
    const char* shipped = "popups/parts/Title";
    const std::string sprite = Template::Make(shipped)->GetAllBelow<ui::Image>().at(0)->Sprite()->Name();
    Template::ReleaseUnused();
    Make({{"V.xml", "<use template='"s + shipped + "'/>"}, {sprite + ".png", MakePng(9)}});
    // The bundle had an image under the very same name. It must not stick to the shipped template.
    EXPECT_EQ(Template::Make(shipped)->GetAllBelow<ui::Image>().at(0)->Sprite(),
              ui::Theme::GetSprite(sprite));
}

TEST_F(HostileBundle, CallsThatNeverEndAreCutOff)
{
    // Thirty nested buttons that each click the B inside them twice would click the innermost 2^30
    // times, about a billion. The other view clicks itself.
    const std::string doubling = Repeat(30, "<button name='B' click='B:Button.Click; B:Button.Click'>") +
                                 "<button name='B'/>" + Repeat(30, "</button>");
    for (const std::string& view : {"<button click='Button.Click; Button.Click'/>"s, doubling}) {
        // Otherwise the first view's message would pass for the second's.
        m_console.clear();
        Make({{"V.xml", view}})->Get<ui::Button>()->Click();
        EXPECT_TRUE(Logged("without end"));
    }
}

TEST_F(HostileBundle, HugeAndTinyThingsAreDrawnInSoftware)
{
    render::Window window({"test", 480, 270, false});
    ui::Input input(m_world, &window);
    ui::ScenePainter painter(window, {});
    const auto show = [&](const std::string& node) {
        const auto view = Make({{"V.xml", "<object anchor='fill'><Canvas/>" + node + "</object>"}});
        m_world.Step();
        const render::Pixels frame = painter.Read();
        view->Destroy();
        // Copied, because the frame ends with this call.
        return std::vector(frame.At(20, 20), frame.At(20, 20) + 3);
    };
    const auto empty = show("");
    EXPECT_NE(show("<image sprite='icon/dot' scale='2000'/>"), empty) << "it still fills the screen";
    EXPECT_NE(show("<image sprite='icon/dot' scale='2000' turn='30'/>"), empty);
    // The sizes come close to the largest float or exceed any screen. Only the silence of the
    // console is checked, not the picture.
    for (const std::string tags :
         {"material=winner>&lt;size=0.001", "size=100000", "cspace=3e38", "size=3e38%"})
        show("<rich-label style='body' size='400 100' text='&lt;" + tags + ">WW'/>");
    show("<rich-label style='body' size='400 100' scale='2000' text='&lt;material=winner>&lt;size=0.2>W'/>");
    // The text after << is evaluated only on failure, so front() never meets an empty list.
    EXPECT_TRUE(m_console.empty()) << m_console.front();
}

}

}
