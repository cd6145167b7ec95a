/*
 * Acts as a reader that invents its data: `Fill` passes a `Filler` to the record's `Fields`, and
 * each overridden method assigns a generated value instead of reading one. The values come from
 * one counter shared with nested records, so neighbouring fields differ and a swapped or skipped
 * field is noticed. `depth` limits the nesting, because records can contain further records.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Common;

namespace WireTests;

/// <summary>Fills all fields of a record, nested records included, with different values that survive serialisation.</summary>
sealed class Filler : Serializer
{
    const int MaxDepth = 3;

    /// <summary>
    /// Ids for which `GetClass` returns null are dropped by `OfType`.
    /// </summary>
    static readonly Type[] classes = [.. Enum.GetValues<SerializeType>().Select(id => RecordClasses.GetClass((int)id)).OfType<Type>()];

    int last, depth;

    /// <summary>
    /// Records must treat this as reading, so that they take over the values assigned here.
    /// </summary>
    public override bool IsReading => true;

    /// <summary>
    /// Stays within 16 unsigned bits, as 127 * 512 = 65024, but does not fit into one byte.
    /// </summary>
    public static int As16Bit(int number) => number * 512;
    public static int As32Bit(int number) => number * 65537;

    public static MySerializable Fill(MySerializable record)
    {
        FillerClasses.EnsureFilled();
        record.Fields(new Filler());
        return record;
    }

    /// <summary>The next number from 1 to 127, which fits into any field.</summary>
    int Next() => last = last % 127 + 1;

    public override void Bool(ref bool value) => value = true;
    /// <summary>
    /// Gives 129 to 255, which would turn negative if the byte were read as signed.
    /// </summary>
    public override void Byte(ref int value) => value = Next() + 128;
    public override void SByte(ref int value) => value = -Next();
    public override void Int16(ref int value) => value = -Next() * 256;
    public override void UInt16(ref int value) => value = As16Bit(Next());
    public override void Int32(ref int value) => value = As32Bit(Next());
    /// <summary>
    /// Reaches 127 &lt;&lt; 25 = 4261412864, beyond the range of a signed int but within 32 bits.
    /// </summary>
    public override void UInt32(ref uint value) => value = (uint)Next() << 25;
    public override void Int64(ref long value) => value = (long)Next() << 40;
    public override void Float(ref float value) => value = Next() / 4f;
    public override void String([NotNull] ref string? value) => value = $"text {Next()}";
    /// <summary>
    /// Quarters are whole thousandths (0.25 is 250), so they survive the cut; the 4096ths in
    /// `Vec3Precise` would not.
    /// </summary>
    public override void Vec3(ref Vector3 value) => value = new Vector3(Next() / 4f, -Next(), Next());
    public override void Vec3Precise(ref Vector3 value) => value = new Vector3(Next() / 4096f, -Next(), Next());
    public override void Quat(ref Quaternion value) => value = new Quaternion(Next() / 4096f, -Next(), Next(), Next());
    public override void Bytes(ref byte[]? value) => value = [(byte)Next(), (byte)Next()];
    public override void Name<E>(ref E value) => value = Enum.GetValues<E>()[Next() % Enum.GetValues<E>().Length];
    /// <summary>
    /// Ignores the given count; at the depth limit collections become empty.
    /// </summary>
    public override int Count(int? count, CollectionOptions options = CollectionOptions.None) => depth < MaxDepth ? 2 : 0;

    protected override MySerializable? Nested(MySerializable? record, Type declaredType)
    {
        if (depth == MaxDepth) return null;
        // A declared type that is not itself registered, such as a base class, is replaced by the
        // first registered class that fits it.
        var type = classes.Contains(declaredType) ? declaredType : classes.First(declaredType.IsAssignableFrom);
        record = (MySerializable)Activator.CreateInstance(type)!;
        depth++;
        record.Fields(this);
        depth--;
        return record;
    }
}
