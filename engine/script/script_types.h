#pragma once
// The bound classes by their names in scripts, so that an object arrives as what it really is.

#include "engine/base/object.h"

namespace engine {

inline constexpr const char* scriptValueTypes[] = {"Vec2", "Size", "Rect", "Colour", "ColourA"};

// The object's own class when it is bound, else `declared`; "Object" when that is empty.
const char* scriptTypeOf(const Object& object, const char* declared);
bool isScriptType(const Object& object, const char* type);

}  // namespace engine
