#pragma once

namespace features::framework {

struct TextTools {
    static std::string ToTermFormat(std::string_view constant); // MyFeature for MY_FEATURE
    // Makes a carelessly written XML text readable: escapes single ampersands, and drops what stands before
    // the first element and after the last one.
    static std::string EncodeAmp(std::string_view xml);
};

}
