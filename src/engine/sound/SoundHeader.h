#pragma once

#include <string_view>

namespace engine::sound {

// Returns an upper bound for the duration of a WAV file in seconds, without decoding it. Throws an Error
// for any other format and for a sample rate that no real sound has.
double LongestDuration(std::string_view file);

}
