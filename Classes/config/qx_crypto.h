#pragma once
// The mask over downloaded tables and battle maps: against curious eyes, not against attackers.

#include <string>

class QXCrypto {
  public:
    // The same way there and back. Scripts and tools know the operation by this name.
    static std::string cryptAES256(std::string bytes);
};
