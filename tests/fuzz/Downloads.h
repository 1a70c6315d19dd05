#pragma once

#include <string>

// Samples of what the content server sends, and functions that use a corrupted copy as the game would. Those
// that show something need a world and a ScenePainter.
namespace downloads {

extern const char* const view;
extern const char* const clip;
extern const char* const richText;
std::string Archive();
std::string Jpeg();

void OpenArchive(const std::string& archive);
void ShowView(const std::string& text);
void PlayClip(const std::string& text);
void ShowRichText(const std::string& text);

}
