/*
 * Appends values to a pooled buffer that grows on demand. Writing a record puts down its type id
 * and calls its Fields method, which calls back into the overrides here. Fixed-size values end in
 * WriteValue, strings and byte runs in Reserve, and both advance the shared length. The order and
 * width of each write have to match what MyBinaryReader reads. Take the result from WrittenSpan
 * before calling Clear, Dispose or another write.
 */
using System.Buffers;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Common;

/// <summary>Writes records and values one after the other, little-endian. Can be reused after <see cref="Clear"/>.</summary>
public sealed class MyBinaryWriter : Serializer, IDisposable
{
    /// <summary>
    /// The pool may return a larger array with old contents, so only the first length bytes are
    /// meaningful.
    /// </summary>
    byte[] buffer = ArrayPool<byte>.Shared.Rent(256);
    int length;

    /// <summary>The bytes written so far; valid until the next write.</summary>
    public ReadOnlySpan<byte> WrittenSpan => buffer.AsSpan(0, length);

    public override bool IsReading => false;

    public void Clear() => length = 0;

    public void Dispose()
    {
        // The pool may lend the array to someone else at once, so a WrittenSpan taken earlier
        // mustn't be used any more.
        ArrayPool<byte>.Shared.Return(buffer);
        buffer = [];
        length = 0;
    }

    public void Write(bool value) => WriteValue(value ? (byte)1 : (byte)0);
    public void Write(byte value) => WriteValue(value);
    public void Write(sbyte value) => WriteValue(value);
    public void Write(short value) => WriteValue(value);
    public void Write(ushort value) => WriteValue(value);
    public void Write(int value) => WriteValue(value);
    public void Write(uint value) => WriteValue(value);
    public void Write(long value) => WriteValue(value);
    public void Write(float value) => WriteValue(value);

    public void Write(string value)
    {
        // The prefix counts UTF-8 bytes, not characters, because the reader slices by bytes.
        var count = Encoding.UTF8.GetByteCount(value);
        for (var remaining = (uint)count; ; remaining >>= 7)
        {
            if (remaining < 0x80)
            {
                WriteValue((byte)remaining);
                break;
            }
            // The high bit says that another byte follows. For 300 this writes 0xAC, then 300 >> 7
            // = 2 ends the loop as 0x02. An empty string is the single byte 0.
            WriteValue((byte)(remaining | 0x80));
        }
        Encoding.UTF8.GetBytes(value, Reserve(count));
    }

    /// <summary>
    /// Writes no length, so the reader has to learn it another way; Bytes writes it in front.
    /// </summary>
    public void Write(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Reserve(bytes.Length));

    /// <summary>Writes a vector in thousandths, truncated towards zero.</summary>
    public void Write(Vector3 value)
    {
        WriteValue((int)(value.X * 1000f));
        WriteValue((int)(value.Y * 1000f));
        WriteValue((int)(value.Z * 1000f));
    }

    /// <summary>
    /// Takes 12 bytes, just like the version in thousandths, so mixing up the two yields wrong
    /// numbers rather than an error.
    /// </summary>
    public void WritePrecise(Vector3 value)
    {
        WriteValue(value.X);
        WriteValue(value.Y);
        WriteValue(value.Z);
    }

    public void Write(Quaternion value)
    {
        WriteValue(value.W);
        WriteValue(value.X);
        WriteValue(value.Y);
        WriteValue(value.Z);
    }

    /// <summary>Writes the type id of a record and its fields, or the id 0 for null.</summary>
    public void Write(MySerializable? record)
    {
        // The type that GetSerializeType returns sets the width of the id, which has to match the
        // ushort that the reader takes.
        WriteValue(SerializeUtils.GetSerializeType(record));
        record?.Fields(this);
    }

    public override void Bool(ref bool value) => Write(value);
    /// <summary>
    /// The cast keeps only the low bits, so the value has to fit the format already: 300 would be
    /// written as 44.
    /// </summary>
    public override void Byte(ref int value) => WriteValue((byte)value);
    public override void SByte(ref int value) => WriteValue((sbyte)value);
    public override void Int16(ref int value) => WriteValue((short)value);
    public override void UInt16(ref int value) => WriteValue((ushort)value);
    public override void Int32(ref int value) => WriteValue(value);
    public override void UInt32(ref uint value) => WriteValue(value);
    public override void Int64(ref long value) => WriteValue(value);
    public override void Float(ref float value) => WriteValue(value);
    public override void String([NotNull] ref string? value) => Write(value ?? throw new WireException("a string is null"));
    public override void Vec3(ref Vector3 value) => Write(value);
    public override void Vec3Precise(ref Vector3 value) => WritePrecise(value);
    public override void Quat(ref Quaternion value) => Write(value);

    public override void Bytes(ref byte[]? value)
    {
        WriteValue(value?.Length ?? 0);
        // For null, AsSpan gives an empty span, so just the length 0 is written, as for an empty
        // array.
        Write(value.AsSpan());
    }

    public override int Count(int? count, CollectionOptions options = CollectionOptions.None)
    {
        var number = count ?? (options.HasFlag(CollectionOptions.NullAsEmpty) ? 0 : throw new WireException("a collection is null"));
        if (!options.HasFlag(CollectionOptions.CountAsByte)) WriteValue(number);
        else if (number <= byte.MaxValue) WriteValue((byte)number);
        else throw new WireException($"a collection has {number} elements; the maximum is 255");
        return number;
    }

    /// <summary>
    /// Returns the same record, so the caller's variable stays as it was; the reader returns a new
    /// one instead.
    /// </summary>
    protected override MySerializable? Nested(MySerializable? record, Type declaredType)
    {
        Write(record);
        return record;
    }

    void WriteValue<T>(T value) where T : unmanaged
    {
        var offset = length;
        // Grow replaces the buffer, so the reference into it may only be taken afterwards.
        if (buffer.Length - offset < Unsafe.SizeOf<T>()) Grow(Unsafe.SizeOf<T>());
        Unsafe.WriteUnaligned(ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(buffer), offset), value);
        length = offset + Unsafe.SizeOf<T>();
    }

    /// <summary>
    /// Counts the bytes as written before they are filled in, so the caller has to fill the whole
    /// span, and do so before another write can replace the buffer.
    /// </summary>
    Span<byte> Reserve(int count)
    {
        if (buffer.Length - length < count) Grow(count);
        length += count;
        return buffer.AsSpan(length - count, count);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    void Grow(int count)
    {
        // At least doubling keeps repeated copying rare: a full buffer of 256 that needs 4 more
        // asks for 512, not 260. If the sum exceeds int, checked throws instead of asking for a
        // wrong size.
        var newBuffer = ArrayPool<byte>.Shared.Rent(Math.Max(checked(length + count), buffer.Length * 2));
        WrittenSpan.CopyTo(newBuffer);
        // Returned only after the copy, because the pool may hand the old array to another thread
        // immediately.
        ArrayPool<byte>.Shared.Return(buffer);
        buffer = newBuffer;
    }
}
