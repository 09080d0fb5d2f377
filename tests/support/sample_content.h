#pragma once
// A device that has downloaded the sample content, as far as battles show it.

#include "tests/support/device.h"

class SampleContent : public Device {
  public:
    SampleContent();
    void TestBody() override {}
};
