#pragma once

// Goes back to the test program's own data folder, after a test that has chosen another.
void UseProgramDataFolder();
