#pragma once

namespace engine::text {

// Says whether it is a letter of any script. Signs and emoji are none.
bool IsLetter(char32_t character);
// Returns the small letter of a capital of any script, and everything else unchanged.
char32_t SmallLetter(char32_t character);

}
