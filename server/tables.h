// The sample tables that the game loads, so that prices and gains agree on both sides.
#pragma once

#include <json/value.h>

#include <map>
#include <string>
#include <vector>

namespace stand_in {

class Tables {
  public:
    // A folder of plain JSON files, one a table. Missing tables read as empty. All are read now, as the game
    // reads them: content that is built later must not change the prices below it.
    explicit Tables(const std::string& folder);

    const Json::Value& table(const std::string& name);
    // The row whose column holds the value; null when there is none.
    const Json::Value& row(const std::string& name, const std::string& column, int value);
    // What is written about a kind of object; its table follows from the model id.
    const Json::Value& model(int id);
    // Of the campaign or the world war.
    const Json::Value& stage(int id);

  private:
    std::map<std::string, Json::Value> tables_;
};

// A cell that may be absent, or a number written as text.
int number(const Json::Value& row, const char* column, int otherwise = 0);

// Every number in a text cell such as "{3001,2}{3002,1}".
std::vector<int> numbers(const Json::Value& row, const char* column);

}  // namespace stand_in
