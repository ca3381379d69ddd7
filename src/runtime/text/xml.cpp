/*
 * Writes a value as XML by walking its Kind. Document puts down the declaration and the root, then
 * Element and Inside call each other down through records, lists and number parts until
 * AppendEscaped writes a scalar. The output grows in one string, and Element compares its length
 * before and after Inside to learn whether anything was written. Field names and the choice
 * between attribute, element and plain text come from the record's rules, which the reader follows
 * too.
 */
#include "runtime/text/xml.hpp"

#include "runtime/text/number_parts.hpp"
#include "runtime/text/stored_fields.hpp"
#include "runtime/text/xml_scalars.hpp"

#include <fmt/format.h>

namespace rt {

namespace {

// In an attribute, readers turn a plain line break or tab into a blank, so there they are written
// as &#xA; and &#x9;. In element text both stay as they are.
void AppendEscaped(std::string& out, std::string_view text, bool attribute) {
    for (char c : text) {
        // Unsigned, because a char may be signed, and then the bytes of UTF-8 letters would be
        // negative and pass for control characters below 32.
        auto code = static_cast<unsigned char>(c);
        if (c == '&')
            out += "&amp;";
        else if (c == '<')
            out += "&lt;";
        else if (c == '>')
            out += "&gt;";
        else if (c == '"' && attribute)
            out += "&quot;";
        else if (code < 32 && (attribute || (c != '\n' && c != '\t'))) // readers turn a plain CR into LF
            out += code ? fmt::format("&#x{:X};", code) : "";          // XML has no form for a zero byte
        else
            out += c;
    }
}

class Writer {
public:
    explicit Writer(XmlForm form) : form_(form) {}
    std::string text;

    void Document(const Kind& kind, void* value, std::string_view root) {
        if (form_.declaration)
            text += R"(<?xml version="1.0" encoding="utf-16"?>)";
        std::string attributes;
        if (form_.namespaces)
            attributes = R"( xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance")"
                         R"( xmlns:xsd="http://www.w3.org/2001/XMLSchema")";
        if (value) {
            Element(kind, value, root, attributes);
            return;
        }
        // A null value still gets a root, marked nil, which ReadXml reports as "nothing stored".
        Line();
        text += fmt::format(R"(<{}{} xsi:nil="true" />)", root, attributes);
    }

private:
    void Element(const Kind& kind, void* value, std::string_view name, std::string attributes,
                 const char* itemName = nullptr) {
        Line();
        if (kind.of == Kind::Of::Record)
            AddAttributes(*kind.record(), value, attributes);
        text += fmt::format("<{}{}>", name, attributes);
        const std::size_t start = text.size();
        ++depth_;
        const bool elements = Inside(kind, value, itemName);
        --depth_;
        if (text.size() == start) {
            // Turns the ">" just written into " />": "<Name>" becomes "<Name />". An empty text
            // and an empty list both end up so.
            text.replace(start - 1, 1, " />");
            return;
        }
        // depth_ is back at the outer level, so the closing tag lines up with its opening one.
        // After plain text no break may be added, since it would be read as part of the text.
        if (elements)
            Line();
        text += fmt::format("</{}>", name);
    }

    // Whether it wrote elements rather than text.
    bool Inside(const Kind& kind, void* value, const char* itemName) {
        // A Vector2 of 1 and 2 becomes an x element holding 1 and a y element holding 2.
        if (auto parts = PartsOf(kind, value)) {
            for (std::size_t i = 0; i < parts->names.size(); ++i)
                Element(KindOf<float>(), parts->values + i, parts->names.substr(i, 1), {});
            return true;
        }
        if (kind.of == Kind::Of::List || kind.of == Kind::Of::Array) {
            const std::string name = itemName ? itemName : XmlTypeName(*kind.element);
            for (std::size_t i = 0; i < kind.size(value); ++i)
                Element(*kind.element, kind.at(value, i), name, {});
            return true;
        }
        if (kind.of != Kind::Of::Record) {
            AppendEscaped(text, XmlScalar(kind, value), false);
            return false;
        }
        bool elements = false;
        ForStoredFields(*kind.record(), [&](const Field& field, const char* name, const FieldRule& rule) {
            const Kind& fieldKind = field.kind();
            if (fieldKind.of == Kind::Of::Reference || rule.attribute ||
                (rule.omitEmpty && IsEmpty(fieldKind, field.at(value))))
                return;
            if (rule.elementText) {
                AppendEscaped(text, XmlScalar(fieldKind, field.at(value)), false);
                return;
            }
            Element(fieldKind, field.at(value), name, {}, rule.itemName);
            elements = true;
        });
        return elements;
    }

    void AddAttributes(const Record& record, void* owner, std::string& attributes) {
        ForStoredFields(record, [&](const Field& field, const char* name, const FieldRule& rule) {
            if (!rule.attribute || (rule.omitEmpty && IsEmpty(field.kind(), field.at(owner))))
                return;
            attributes += fmt::format(" {}=\"", name);
            AppendEscaped(attributes, XmlScalar(field.kind(), field.at(owner)), true);
            attributes += '"';
        });
    }

    void Line() {
        if (form_.indent && !text.empty())
            text += '\n' + std::string(depth_ * 2, ' ');
    }

    XmlForm form_;
    std::size_t depth_ = 0;
};

} // namespace

std::string WriteXml(const Kind& kind, const void* value, const char* root, XmlForm form) {
    Writer writer(form);
    writer.Document(kind, const_cast<void*>(value), root); // accessors serve reading and writing alike
    return std::move(writer.text);
}

} // namespace rt
