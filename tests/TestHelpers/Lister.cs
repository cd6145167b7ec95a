/*
 * Flattens a record into a list of plain values by posing as a serializer that writes. List puts
 * the type name first, then the record's own Fields method calls back once per field, and Nested
 * recurses into the same list. Two records match if their lists are equal element by element.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Common;

namespace TestHelpers;

/// <summary>Lists the values of a record, to compare two of them.</summary>
sealed class Lister : Serializer
{
    readonly List<object?> values = [];

    public override bool IsReading => false;

    public static List<object?> List(MySerializable record)
    {
        var lister = new Lister();
        lister.values.Add(record.GetType().Name);
        record.Fields(lister);
        return lister.values;
    }

    public override void Bool(ref bool value) => values.Add(value);
    public override void Byte(ref int value) => values.Add(value);
    public override void SByte(ref int value) => values.Add(value);
    public override void Int16(ref int value) => values.Add(value);
    public override void UInt16(ref int value) => values.Add(value);
    public override void Int32(ref int value) => values.Add(value);
    public override void UInt32(ref uint value) => values.Add(value);
    public override void Int64(ref long value) => values.Add(value);
    public override void Float(ref float value) => values.Add(value);
    /// <summary>
    /// Null is listed as "none" and also written back to the record through the ref.
    /// </summary>
    public override void String([NotNull] ref string? value) => values.Add(value ??= "none");
    public override void Vec3(ref Vector3 value) => values.Add(value);
    public override void Vec3Precise(ref Vector3 value) => values.Add(value);
    public override void Quat(ref Quaternion value) => values.Add(value);
    /// <summary>
    /// Arrays compare by reference, so the bytes are listed as text.
    /// </summary>
    public override void Bytes(ref byte[]? value) => values.Add(value == null ? null : Convert.ToHexString(value));

    public override int Count(int? count, CollectionOptions options = CollectionOptions.None)
    {
        // Null and empty collections both return 0 but are listed differently, as null and 0.
        values.Add(count);
        return count ?? 0;
    }

    protected override MySerializable? Nested(MySerializable? record, Type declaredType)
    {
        values.Add(record?.GetType().Name);
        record?.Fields(this);
        return record;
    }
}
