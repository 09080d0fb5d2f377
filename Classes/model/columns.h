#pragma once
// Copies the cells of a table's row into a model. What is absent becomes 0.

#include "Classes/config/json_config.h"

template <class Model>
struct NumberColumn {
    const char* name;
    void (Model::*set)(const int& value);
};

template <class Model, size_t count>
void readNumbers(const Json::Value& row, Model& model, const NumberColumn<Model> (&columns)[count]) {
    for (const auto& column : columns) (model.*column.set)(cellNumber(row, column.name));
}
