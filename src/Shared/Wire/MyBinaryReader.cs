/*
 * Walks a cursor through a range of a byte array and turns the bytes into values and records.
 * ReadSerializable creates a record from its type id and calls its Fields method, which calls back
 * into the overrides here; nested records recurse the same way. Fixed-size values go through
 * ReadValue and runs of bytes through Slice, which check the remaining length before they move the
 * cursor. The fields have to be read in the order in which MyBinaryWriter wrote them, since only
 * records carry a type id. Open resets the state, so one reader can serve many messages.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Common;

/// <summary>
/// Reads what <see cref="MyBinaryWriter"/> wrote. The data is untrusted: the reader never allocates more memory than the remaining
/// bytes could fill, and throws if anything is malformed.
/// </summary>
public sealed class MyBinaryReader : Serializer
{
    /// <summary>
    /// Bounds the recursion through Fields, because deeply nested input could otherwise overflow
    /// the stack, which can't be caught.
    /// </summary>
    const int MaxDepth = 64;

    /// <summary>
    /// The caller's array, not a copy, so it mustn't change while it is being read. Until Open is
    /// called it is empty, and reading a value throws.
    /// </summary>
    byte[] bytes = [];
    int position, end, depth;

    public MyBinaryReader() { }

    public MyBinaryReader(byte[] bytes) : this(bytes, 0, bytes.Length) { }

    public MyBinaryReader(byte[] bytes, int offset, int count) => Open(bytes, offset, count);

    public override bool IsReading => true;

    int Remaining => end - position;

    /// <summary>Starts reading another range of bytes.</summary>
    public void Open(byte[] bytes, int offset, int count)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(offset);
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        // Subtracting avoids the overflow that offset + count could cause. An offset past the end
        // makes the difference negative, so it fails here even with a count of 0.
        ArgumentOutOfRangeException.ThrowIfGreaterThan(count, bytes.Length - offset);
        (this.bytes, position, end, depth) = (bytes, offset, offset + count, 0);
    }

    public bool ReadBoolean() => ReadValue<byte>() != 0;
    public byte ReadByte() => ReadValue<byte>();
    public sbyte ReadSByte() => ReadValue<sbyte>();
    public short ReadInt16() => ReadValue<short>();
    public ushort ReadUInt16() => ReadValue<ushort>();
    public int ReadInt32() => ReadValue<int>();
    public uint ReadUInt32() => ReadValue<uint>();
    public long ReadInt64() => ReadValue<long>();
    public float ReadSingle() => ReadValue<float>();

    public string ReadString()
    {
        uint count = 0;
        for (var shift = 0; ; shift += 7)
        {
            uint nextByte = ReadValue<byte>();
            // The fifth byte can add only the top 4 of 32 bits. The test also rejects a
            // continuation bit there, so the loop ends after five bytes at the latest.
            if (shift == 28 && nextByte > 0x0F) throw new WireException("the length of a string is malformed");
            // Seven bits per byte, lowest first: 0xAC 0x02 gives 44 + (2 << 7) = 300. A length
            // above int.MaxValue becomes negative in the cast below, and Slice rejects it.
            count |= (nextByte & 0x7F) << shift;
            if (nextByte < 0x80) break;
        }
        return count == 0 ? "" : Encoding.UTF8.GetString(Slice((int)count));
    }

    public byte[] ReadBytes(int count) => Slice(count).ToArray();

    public Vector3 ReadVector3()
    {
        var (x, y, z) = (ReadValue<int>(), ReadValue<int>(), ReadValue<int>());
        return new Vector3(x / 1000f, y / 1000f, z / 1000f);
    }

    public Vector3 ReadVector3Precise() => new(ReadValue<float>(), ReadValue<float>(), ReadValue<float>());

    public Quaternion ReadQuaternion()
    {
        // W comes first in the data but last in the constructor, so it has to be read before the
        // call.
        var w = ReadValue<float>();
        return new Quaternion(ReadValue<float>(), ReadValue<float>(), ReadValue<float>(), w);
    }

    /// <summary>Reads a record, or null for the id 0. Throws for an unknown id, because the length of its fields is unknown too.</summary>
    public MySerializable? ReadSerializable()
    {
        var id = ReadValue<ushort>();
        if (id == 0) return null;
        // Checked after the id 0, so a null is still accepted at the deepest level.
        if (depth == MaxDepth) throw new WireException($"records are nested deeper than {MaxDepth}");
        var record = RecordClasses.Create(id) ?? throw new WireException(SerializeUtils.Undefined((SerializeType)id));
        depth++;
        record.Fields(this);
        depth--;
        return record;
    }

    public override void Bool(ref bool value) => value = ReadBoolean();
    public override void Byte(ref int value) => value = ReadValue<byte>();
    public override void SByte(ref int value) => value = ReadValue<sbyte>();
    public override void Int16(ref int value) => value = ReadValue<short>();
    public override void UInt16(ref int value) => value = ReadValue<ushort>();
    public override void Int32(ref int value) => value = ReadValue<int>();
    public override void UInt32(ref uint value) => value = ReadValue<uint>();
    public override void Int64(ref long value) => value = ReadValue<long>();
    public override void Float(ref float value) => value = ReadValue<float>();
    public override void String([NotNull] ref string? value) => value = ReadString();
    public override void Vec3(ref Vector3 value) => value = ReadVector3();
    public override void Vec3Precise(ref Vector3 value) => value = ReadVector3Precise();
    public override void Quat(ref Quaternion value) => value = ReadQuaternion();

    public override void Bytes(ref byte[]? value)
    {
        var count = ReadValue<int>();
        // With a count of 0 or less the variable keeps its earlier value, so null and an empty
        // array can't be told apart after reading.
        if (count > 0) value = ReadBytes(count);
    }

    /// <summary>
    /// Ignores the count passed in and returns the one from the data, which tells the caller how
    /// many elements to read.
    /// </summary>
    public override int Count(int? count, CollectionOptions options = CollectionOptions.None)
    {
        var number = options.HasFlag(CollectionOptions.CountAsByte) ? ReadValue<byte>() : ReadValue<int>();
        if (number < 0 && options.HasFlag(CollectionOptions.NegativeAsEmpty)) return 0;
        // Every element takes at least one byte, so a larger number is malformed.
        if (number < 0 || number > Remaining)
            throw new WireException($"a collection has {number} elements, but only {Remaining} bytes are left");
        return number;
    }

    protected override MySerializable? Nested(MySerializable? record, Type declaredType) => ReadSerializable();

    T ReadValue<T>() where T : unmanaged
    {
        var offset = position;
        // The read below has no bounds check of its own, so this test is what keeps it inside the
        // range. On failure the position stays unchanged.
        if (end - offset < Unsafe.SizeOf<T>()) throw TooShort(Unsafe.SizeOf<T>());
        position = offset + Unsafe.SizeOf<T>();
        return Unsafe.ReadUnaligned<T>(ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(bytes), offset));
    }

    /// <summary>
    /// Returns a view of the array without copying. ReadBytes makes the copy that may outlive the
    /// reader's data.
    /// </summary>
    ReadOnlySpan<byte> Slice(int count)
    {
        if (count < 0 || count > Remaining) throw TooShort(count);
        position += count;
        return bytes.AsSpan(position - count, count);
    }

    WireException TooShort(int requested) => new($"{requested} bytes expected, {Remaining} left");
}
