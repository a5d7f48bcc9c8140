#include "platform/com/bus/Wire.h"

#include "platform/com/bus/Bus.h"
#include "platform/com/bus/Channels.h"

#include <QDBusArgument>

namespace qor::com {
namespace {

struct TEncoder
{
    QVariant Encode(const TVariant& value) const
    {
        return std::visit(*this, static_cast<const TVariant::variant&>(value));
    }

    QVariant operator()(std::monostate) const { return QVariantList(); }
    QVariant operator()(bool value) const { return value; }
    QVariant operator()(std::int32_t value) const { return value; }
    QVariant operator()(std::uint32_t value) const { return value; }
    QVariant operator()(std::int64_t value) const { return static_cast<qlonglong>(value); }
    QVariant operator()(double value) const { return value; }
    QVariant operator()(const std::string& text) const { return ToQString(text); }
    QVariant operator()(const TBytes& bytes) const { return QByteArray::fromStdString(bytes.Data); }
    QVariant operator()(const TRef<IUnknown>& object) const
    {
        return QVariant::fromValue(QDBusObjectPath(PathFor(object)));
    }

    QVariant operator()(const TVariantArray& values) const
    {
        QVariantList list;
        for (const TVariant& value : values)
            list.append(Encode(value));
        return list;
    }

    QVariant operator()(const TRecord& record) const
    {
        QDBusArgument structure;
        structure.beginStructure();
        for (const TVariant& field : record.Fields)
            structure.appendVariant(Encode(field));
        structure.endStructure();
        return QVariant::fromValue(structure);
    }

    QString PathFor(const TRef<IUnknown>& object) const
    {
        if (!object)
            return NullPath;
        if (auto* remote = dynamic_cast<TRemoteChannel*>(object->Channel().get()))
            return remote->HandOn(Receiver);
        return Bus.Exports().AddReference(object, Receiver);
    }

    TBus& Bus;
    QString Receiver;
};

struct TDecoder
{
    TVariant Decode(const QVariant& value) const
    {
        switch (value.typeId()) {
        case QMetaType::Bool:
            return value.toBool();
        case QMetaType::UChar:
        case QMetaType::Short:
        case QMetaType::UShort:
        case QMetaType::Int:
            return value.toInt();
        case QMetaType::UInt:
            return value.toUInt();
        case QMetaType::LongLong:
            return static_cast<std::int64_t>(value.toLongLong());
        case QMetaType::Double:
            return value.toDouble();
        case QMetaType::QString:
            return value.toString().toStdString();
        case QMetaType::QByteArray:
            return TBytes{value.toByteArray().toStdString()};
        case QMetaType::QStringList:
            return DecodeAll(value.toList());
        default:
            return DecodeBusType(value);
        }
    }

    TVariantArray DecodeAll(const QVariantList& list) const
    {
        TVariantArray values;
        for (const QVariant& value : list)
            values.push_back(Decode(value));
        return values;
    }

    TVariant DecodeBusType(const QVariant& value) const
    {
        if (value.metaType() == QMetaType::fromType<QDBusVariant>())
            return Decode(value.value<QDBusVariant>().variant());
        if (value.metaType() == QMetaType::fromType<QDBusObjectPath>())
            return ObjectAt(value.value<QDBusObjectPath>().path());
        if (value.metaType() == QMetaType::fromType<QDBusArgument>()) {
            const auto container = value.value<QDBusArgument>();
            if (container.currentType() == QDBusArgument::StructureType) {
                container.beginStructure();
                TRecord record{DecodeRest(container)};
                container.endStructure();
                return record;
            }
            if (container.currentType() == QDBusArgument::ArrayType) {
                container.beginArray();
                TVariantArray items = DecodeRest(container);
                container.endArray();
                return items;
            }
        }
        throw EOleError(DISP_E_TYPEMISMATCH, "Unsupported type");
    }

    TVariantArray DecodeRest(const QDBusArgument& container) const
    {
        TVariantArray values;
        while (!container.atEnd())
            values.push_back(Decode(container.asVariant()));
        return values;
    }

    TRef<IUnknown> ObjectAt(const QString& path) const
    {
        if (path == NullPath)
            return nullptr;
        const QString owner = ConnectionOfPath(path);
        if (owner == Bus.Connection().baseService())
            return Bus.Exports().ObjectAt(path);
        // Clients that are written without this layer name their objects as they like.
        auto channel = std::make_shared<TRemoteChannel>(owner.isEmpty() ? Sender : owner, path);
        return std::make_shared<IUnknown::TProxy<IUnknown>>(std::move(channel));
    }

    TBus& Bus;
    QString Sender;
};

} // namespace

QVariantList Encode(TBus& bus, const TVariantArray& values, const std::vector<TArgumentInfo>& types,
                    const QString& receiver)
{
    const TEncoder encoder{bus, receiver};
    QVariantList list;
    for (std::size_t i = 0; i < values.size(); ++i) {
        const QVariant value = encoder.Encode(values[i]);
        list.append(types.at(i).Signature == "v" ? QVariant::fromValue(QDBusVariant(value)) : value);
    }
    return list;
}

TVariantArray Decode(TBus& bus, const QDBusMessage& message)
{
    return TDecoder{bus, message.service()}.DecodeAll(message.arguments());
}

} // namespace qor::com
