#pragma once
// The mailbox.

class MailMgr {
  public:
    void clear() {}
};
