/*
 * Wraps another transport and overwrites numbers in received data before the receiver sees them.
 * Create puts itself in front of the event handler, ChangeFrames walks through the complete frames
 * in the buffer, and ChangeNumbers picks numbers that NumberFinder has located by reading the
 * record. Lengths, counts and record classes are left alone, so a changed message can still be
 * parsed. With the same messages and the same seed for the random numbers, the changes are the
 * same.
 */
using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Numerics;
using System.Text;
using Common;
using KeelNetExt;

namespace ClientTests.Services;

/// <summary>A connection to an honest server that changes numbers in the messages from the server. They stay well-formed.</summary>
sealed class TamperingTransport(ITransport honest, Random random) : ITransport
{
    /// <summary>
    /// Holds limits of the integer sizes besides small and merely large values. A field shorter
    /// than eight bytes can't hold them all, which ChangeNumbers deals with.
    /// </summary>
    static readonly long[] numbers =
        [0, -1, 1, 2, 100, 255, 1000, 65535, 100_000, 10_000_000, int.MaxValue, int.MinValue, long.MaxValue, long.MinValue];
    static readonly float[] floats = [0, -1, 1e-30f, 1e5f, 1e9f, -1e9f, float.MaxValue, float.NaN, float.PositiveInfinity];

    /// <summary>Fraction of the messages in which one or a few numbers are changed.</summary>
    public float Fraction { get; set; }

    /// <summary>Whether to change only login answers. By default they are left alone, since nothing else arrives without a login.</summary>
    public bool ChangesLogins { get; set; }

    /// <summary>Log of the changes: the type of the record, the offset of the number in it, and the new number.</summary>
    public List<string> Changes { get; } = [];

    /// <summary>
    /// The connection receives into this buffer, so changes made in place are what the handler then
    /// reads. Other events pass through untouched.
    /// </summary>
    public Connection Create(byte[] buffer, NetEventHandler onEvent) => honest.Create(buffer, (netEvent, offset, length) =>
    {
        if (netEvent == NetEvent.Received) ChangeFrames(buffer, offset, offset + length);
        return onEvent(netEvent, offset, length);
    });

    /// <summary>
    /// Connections that are accepted here are not tampered with.
    /// </summary>
    public IPEndPoint Listen(IPEndPoint address, AcceptHandler accept) => honest.Listen(address, accept);
    public void Step(int waitMilliseconds) => honest.Step(waitMilliseconds);
    public void Dispose() => honest.Dispose();

    /// <summary>The receiver consumes complete frames immediately, so none is changed twice.</summary>
    void ChangeFrames(byte[] bytes, int at, int end)
    {
        // A frame is a header of 16 bytes, with the size of the body at byte 4, and the body. In
        // 50 bytes with a first body of 20, the frame takes 36 and the remaining 14 are too few
        // for a header.
        const int header = 16;
        while (end - at >= header)
        {
            var size = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(at + 4));
            // The frame isn't complete, so it is left until the rest has arrived.
            if (size > end - at - header) return;
            // The first two bytes of a body name the class of its record, so a body of two has no
            // number to change.
            if (size > 2 && Fraction > 0) ChangeNumbers(bytes, at + header, size);
            at += header + size;
        }
    }

    void ChangeNumbers(byte[] bytes, int offset, int size)
    {
        var finder = new NumberFinder(bytes, offset, size);
        // Records of whole players and matches are rare, so most of them are changed.
        var fraction = finder.Found.Count > 40 ? MathF.Max(0.7f, Fraction) : Fraction;
        // The comparisons run from left to right: whether this is a login answer must equal
        // ChangesLogins, or the message is left alone.
        if (finder.Found.Count == 0 || finder.Record == nameof(AAALoginResponse) != ChangesLogins || random.NextDouble() >= fraction)
            return;
        Span<byte> encoded = stackalloc byte[8];
        // With 30 numbers found, Next(5) gives 0 to 4, so one to five changes are made. The same
        // number can be hit twice.
        for (var remaining = 1 + random.Next(2 + finder.Found.Count / 10); remaining > 0; remaining--)
        {
            var (at, length, isFloat) = finder.Found[random.Next(finder.Found.Count)];
            // Both are drawn though one is used, so the random sequence doesn't depend on the type
            // of the field.
            var (number, value) = (numbers[random.Next(numbers.Length)], floats[random.Next(floats.Length)]);
            if (isFloat) BinaryPrimitives.WriteSingleLittleEndian(encoded, value);
            // Cut to four bytes, the largest number would become -1.
            else BinaryPrimitives.WriteInt64LittleEndian(encoded, length == 4 ? Math.Clamp(number, int.MinValue, int.MaxValue) : number);
            // The low bytes come first, so a short field keeps the low part: 1000 in one byte
            // becomes 232.
            encoded[..length].CopyTo(bytes.AsSpan(at));
            // For integers this is the number as drawn, before it is clamped or cut.
            Changes.Add($"{finder.Record} {at - offset}: {(isFloat ? value : number)}");
        }
    }

    /// <summary>Finds the offsets of the numbers in a serialised record.</summary>
    sealed class NumberFinder : Serializer
    {
        /// <summary>
        /// Reads the real values, since counts and classes decide which fields follow. The offset
        /// in "at" is advanced by hand beside it, so each override must add exactly the bytes that
        /// its read consumes.
        /// </summary>
        readonly MyBinaryReader reader;
        int at;

        public NumberFinder(byte[] bytes, int offset, int size)
        {
            (reader, at) = (new(bytes, offset, size), offset);
            // Reads the whole record at once, which fills Found. The name is null if the class
            // isn't known.
            Record = Nested(null, typeof(MySerializable))?.GetType().Name;
        }

        public string? Record { get; }
        public List<(int At, int Size, bool IsFloat)> Found { get; } = [];
        public override bool IsReading => true;

        void AddNumbers(int size, bool isFloat = false, int count = 1)
        {
            // A vector of three at offset 20 gives 20, 24 and 28, and leaves the offset at 32.
            for (; count > 0; count--, at += size) Found.Add((at, size, isFloat));
        }

        public override void Bool(ref bool value) { reader.Bool(ref value); AddNumbers(1); }
        public override void Byte(ref int value) { reader.Byte(ref value); AddNumbers(1); }
        public override void SByte(ref int value) { reader.SByte(ref value); AddNumbers(1); }
        public override void Int16(ref int value) { reader.Int16(ref value); AddNumbers(2); }
        public override void UInt16(ref int value) { reader.UInt16(ref value); AddNumbers(2); }
        public override void Int32(ref int value) { reader.Int32(ref value); AddNumbers(4); }
        public override void UInt32(ref uint value) { reader.UInt32(ref value); AddNumbers(4); }
        public override void Int64(ref long value) { reader.Int64(ref value); AddNumbers(8); }
        public override void Float(ref float value) { reader.Float(ref value); AddNumbers(4, isFloat: true); }
        /// <summary>
        /// Sent as three integers of four bytes, unlike the precise form, which has floats.
        /// </summary>
        public override void Vec3(ref Vector3 value) { reader.Vec3(ref value); AddNumbers(4, count: 3); }
        public override void Vec3Precise(ref Vector3 value) { reader.Vec3Precise(ref value); AddNumbers(4, isFloat: true, 3); }
        public override void Quat(ref Quaternion value) { reader.Quat(ref value); AddNumbers(4, isFloat: true, 4); }

        public override void String([NotNull] ref string? value)
        {
            reader.String(ref value);
            var length = Encoding.UTF8.GetByteCount(value);
            // The length stands before the text with seven bits to a byte: a text of 200 bytes
            // takes 202. Neither part is added to Found.
            at += length + length switch { < 1 << 7 => 1, < 1 << 14 => 2, _ => 3 };
        }

        public override void Bytes(ref byte[]? value)
        {
            value = null;
            reader.Bytes(ref value);
            // Four bytes of length precede the content. Null and empty both advance by just these
            // four.
            at += 4 + (value?.Length ?? 0);
        }

        public override int Count(int? count, CollectionOptions with = CollectionOptions.None)
        {
            // Only skipped, because another count would shift all that follows.
            at += with.HasFlag(CollectionOptions.CountAsByte) ? 1 : 4;
            return reader.Count(count, with);
        }

        protected override MySerializable? Nested(MySerializable? record, Type declared)
        {
            // The class number takes two bytes. The fields are then read through this same object,
            // so offsets continue into nested records. Without a record, nothing more is consumed.
            at += 2;
            record = RecordClasses.Create(reader.ReadUInt16());
            record?.Fields(this);
            return record;
        }
    }
}
