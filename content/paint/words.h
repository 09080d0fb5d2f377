// The description of a picture or sound: plain words, "quoted text" and key=value pairs.
#pragma once

#include <map>
#include <string>
#include <vector>

class Words {
  public:
    Words() = default;
    explicit Words(const std::string& line);

    bool has(const std::string& word) const;
    const std::vector<std::string>& plain() const { return plain_; }
    const std::string& text() const { return text_; }
    std::string value(const std::string& key, const std::string& otherwise = "") const;
    double number(const std::string& key, double otherwise) const;
    // Takes the first word off the front; empty when none is left.
    std::string shift();

  private:
    std::vector<std::string> plain_;
    std::map<std::string, std::string> values_;
    std::string text_;
};
