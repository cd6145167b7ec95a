using System.Buffers;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Common;

/// <summary>Writes records and values one after the other, little-endian. Can be used again after <see cref="Clear"/>.</summary>
public sealed class MyBinaryWriter : Wire, IDisposable
{
    byte[] buffer = ArrayPool<byte>.Shared.Rent(256);
    int length;

    /// <summary>What has been written; valid until the next write.</summary>
    public ReadOnlySpan<byte> Written => buffer.AsSpan(0, length);

    public override bool Reading => false;

    public void Clear() => length = 0;

    public void Dispose()
    {
        ArrayPool<byte>.Shared.Return(buffer);
        buffer = [];
        length = 0;
    }

    public void Write(bool value) => Put(value ? (byte)1 : (byte)0);
    public void Write(byte value) => Put(value);
    public void Write(sbyte value) => Put(value);
    public void Write(short value) => Put(value);
    public void Write(ushort value) => Put(value);
    public void Write(int value) => Put(value);
    public void Write(uint value) => Put(value);
    public void Write(long value) => Put(value);
    public void Write(float value) => Put(value);

    public void Write(string value)
    {
        var count = Encoding.UTF8.GetByteCount(value);
        for (var rest = (uint)count; ; rest >>= 7)
        {
            if (rest < 0x80)
            {
                Put((byte)rest);
                break;
            }
            Put((byte)(rest | 0x80));
        }
        Encoding.UTF8.GetBytes(value, Room(count));
    }

    public void Write(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Room(bytes.Length));

    /// <summary>A vector in thousandths, cut toward zero.</summary>
    public void Write(Vector3 value)
    {
        Put((int)(value.X * 1000f));
        Put((int)(value.Y * 1000f));
        Put((int)(value.Z * 1000f));
    }

    public void WritePrecise(Vector3 value)
    {
        Put(value.X);
        Put(value.Y);
        Put(value.Z);
    }

    public void Write(Quaternion value)
    {
        Put(value.W);
        Put(value.X);
        Put(value.Y);
        Put(value.Z);
    }

    /// <summary>The record's id and its fields, or the id 0 for none.</summary>
    public void Write(MySerializable? record)
    {
        Put(SerializeUtils.GetSerializeType(record));
        record?.Fields(this);
    }

    public override void Bool(ref bool value) => Write(value);
    public override void Byte(ref int value) => Put((byte)value);
    public override void SByte(ref int value) => Put((sbyte)value);
    public override void Int16(ref int value) => Put((short)value);
    public override void UInt16(ref int value) => Put((ushort)value);
    public override void Int32(ref int value) => Put(value);
    public override void UInt32(ref uint value) => Put(value);
    public override void Int64(ref long value) => Put(value);
    public override void Float(ref float value) => Put(value);
    public override void String([NotNull] ref string? value) => Write(value ?? throw new WireException("a text is none"));
    public override void Vec3(ref Vector3 value) => Write(value);
    public override void Vec3P(ref Vector3 value) => WritePrecise(value);
    public override void Quat(ref Quaternion value) => Write(value);

    public override void Bytes(ref byte[]? value)
    {
        Put(value?.Length ?? 0);
        Write(value.AsSpan());
    }

    public override int Count(int? count, With with = With.Nothing)
    {
        var number = count ?? (with.HasFlag(With.NoneAsEmpty) ? 0 : throw new WireException("a collection is none"));
        if (!with.HasFlag(With.ByteCount)) Put(number);
        else if (number <= byte.MaxValue) Put((byte)number);
        else throw new WireException($"a collection has {number} elements; 255 can travel");
        return number;
    }

    protected override MySerializable? Nested(MySerializable? record, Type declared)
    {
        Write(record);
        return record;
    }

    void Put<T>(T value) where T : unmanaged
    {
        var at = length;
        if (buffer.Length - at < Unsafe.SizeOf<T>()) Grow(Unsafe.SizeOf<T>());
        Unsafe.WriteUnaligned(ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(buffer), at), value);
        length = at + Unsafe.SizeOf<T>();
    }

    Span<byte> Room(int count)
    {
        if (buffer.Length - length < count) Grow(count);
        length += count;
        return buffer.AsSpan(length - count, count);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    void Grow(int count)
    {
        var larger = ArrayPool<byte>.Shared.Rent(Math.Max(checked(length + count), buffer.Length * 2));
        Written.CopyTo(larger);
        ArrayPool<byte>.Shared.Return(buffer);
        buffer = larger;
    }
}
