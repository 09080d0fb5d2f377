-- Messages as the servers speak them: numbered fields, whole numbers or texts.
local message = {}

local whole, long, text, short = 0, 1, 2, 5

-- message.write {1, 51, 2, "name"}: field after field, each with its value.
function message.write(fields)
    local bytes = {}
    for i = 1, #fields, 2 do
        local field, value = fields[i], fields[i + 1]
        if type(value) == "number" then
            table.insert(bytes, pb.varint_encoder(field * 8 + whole) .. pb.signed_varint_encoder(value))
        else
            table.insert(bytes, pb.varint_encoder(field * 8 + text) .. pb.varint_encoder(#value) .. value)
        end
    end
    return table.concat(bytes)
end

-- Calls the function with each field's number and value.
local function walk(bytes, tell)
    local at = 1
    while at <= #bytes do
        local field, kind, value
        field, kind, at = pb.read_tag(bytes, at)
        if kind == whole then
            value, at = pb.signed_varint_decoder(bytes, at)
            tell(field, value)
        elseif kind == text then
            local length
            length, at = pb.varint_decoder(bytes, at)
            tell(field, bytes:sub(at, at + length - 1))
            at = at + length
        elseif kind == long or kind == short then
            at = at + (kind == long and 8 or 4)
        else
            error("no message")
        end
    end
end

-- By number of the field. Of those that repeat, the last one counts.
function message.read(bytes)
    local fields = {}
    walk(bytes, function(field, value) fields[field] = value end)
    return fields
end

-- The messages in a field that repeats.
function message.readList(bytes, wanted)
    local list = {}
    walk(bytes, function(field, value)
        if field == wanted then table.insert(list, message.read(value)) end
    end)
    return list
end

-- Sends it, and lets the player wait for the answer.
function message.ask(id, fields, answer)
    QXLuaCallCpp:sendNetMsg(message.write(fields), id)
    QXLuaCallCpp:waitForMsg(answer)
end

return message
