#pragma once
// Small work on texts that every screen needs.

#include <string>
#include <string_view>
#include <vector>

// Whole UTF-8 characters within the first maxBytes bytes; below 0: up to the end of the text.
int qx_utf8_strlen(const char* text, int maxBytes);

// As names are shown: whatever would begin a new line or jump is a blank.
std::string inOneLine(std::string text);

// Every occurrence, from left to right; what was put in is not searched again.
void StringReplace(std::string& text, std::string_view from, std::string_view to);

// Appends the pieces, empty ones too: an empty text gives one.
void strsplit(std::string_view text, std::string_view separator, std::vector<std::string>& pieces);

// The whole numbers between the first "{" and the last "}", as the tables write lists.
std::vector<int> readNumbers(std::string_view list);

// The lists of a text like "{1,2}{3}". Those with fewer than `atLeast` numbers are left out.
std::vector<std::vector<int>> readGroups(std::string_view lists, size_t atLeast = 1);

// Cuts the text at every character of `close` and gives what follows the first character of `open` in each
// piece: the inner texts of brace groups. Pieces without one are left out. Answers how many there are.
int ToStrKenize(std::string_view text, std::string_view open, std::string_view close,
                std::vector<std::string>& pieces);

// Puts the values in place of the %s and %d of a text from a table, in order. Everything else is copied,
// also places for which there is no value.
std::string fillText(std::string_view text, const std::vector<std::string>& values);

// "07", as files and keys are numbered.
std::string twoDigits(int number);

// Round large amounts in units of ten thousand, others in full. The short form drops what is left over.
std::string howManyWan(int amount);
std::string howManyWanEx(int amount);

// "host@port" to both; without a usable port it is the gates' usual one.
std::string getGateConnInfo(const std::string& address, int& port);
