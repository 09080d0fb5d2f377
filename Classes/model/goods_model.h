#pragma once
// What equipment, items, gems and hero chips have in common: a row of a table, found by the model id, and the
// values that the server keeps for the player's own ones.

#include "Classes/util/property.h"
#include "engine/base/object.h"

namespace Json {
class Value;
}
namespace google::protobuf {
template <class Element>
class RepeatedPtrField;
}
class SinglePropInfo;
using GoodsProperties = google::protobuf::RepeatedPtrField<SinglePropInfo>;

class GoodsModel : public engine::Object {
  public:
    PROPERTY(int, ModelId, 0)
    PROPERTY(int, DBId, 0)   // the server's number of this one; 0: only shown
    PROPERTY(int, ResId, 0)  // its picture

    // Takes over what the server says; the rest stays.
    void parseData(const GoodsProperties& properties);
    // For showing one that nobody owns.
    void forUIInit(int modelId);
    // Reads the row again. A missing one leaves 0 and empty texts.
    void readFromJson();

  protected:
    // The rows of `table` begin with the model id `firstId`.
    GoodsModel(const char* table, int firstId) : table_(table), firstId_(firstId) {}
    // As forUIInit, but an id of another kind is reported and its row is not read.
    void initChecked(int modelId, const char* kind);

  private:
    virtual void readRow(const Json::Value& row) = 0;
    // The numbers of model id and database id are the same for all; the others come here.
    virtual void setProperty(int id, int value) = 0;

    const char* table_;
    int firstId_;
};
