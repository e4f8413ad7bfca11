/*
 * Fills the avatar tables by passing the text to DefinitionReader.
 */
#include "logic/data/AvatarData.h"

#include "logic/data/DefinitionReader.h"

void AvatarData::Parse(std::string_view text, std::vector<TextFault>* faults) { DefinitionReader(*this, faults).Read(text); }
