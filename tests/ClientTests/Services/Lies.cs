using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Numerics;
using System.Text;
using Common;
using KeelNetExt;

namespace ClientTests.Services;

/// <summary>The way to an honest server, on which numbers are changed. All that he says keeps its form.</summary>
sealed class Lies(ITransport honest, Random random) : ITransport
{
    static readonly long[] numbers =
        [0, -1, 1, 2, 100, 255, 1000, 65535, 100_000, 10_000_000, int.MaxValue, int.MinValue, long.MaxValue, long.MinValue];
    static readonly float[] sizes = [0, -1, 1e-30f, 1e5f, 1e9f, -1e9f, float.MaxValue, float.NaN, float.PositiveInfinity];

    /// <summary>The share of messages that hold a lie or a few.</summary>
    public float Share { get; set; }

    /// <summary>The answer to a login is true unless one asks for lies: whoever can't get in sees nothing else.</summary>
    public bool IsAboutLogins { get; set; }

    /// <summary>What has been said that isn't so: the record, the place of the number in it, and the number.</summary>
    public List<string> Told { get; } = [];

    public Connection Create(byte[] buffer, NetEventHandler onEvent) => honest.Create(buffer, (netEvent, offset, length) =>
    {
        if (netEvent == NetEvent.Received) Change(buffer, offset, offset + length);
        return onEvent(netEvent, offset, length);
    });

    public IPEndPoint Listen(IPEndPoint address, AcceptHandler accept) => honest.Listen(address, accept);
    public void Step(int waitMilliseconds) => honest.Step(waitMilliseconds);
    public void Dispose() => honest.Dispose();

    /// <summary>Frames that are whole are read at once, so none is changed twice.</summary>
    void Change(byte[] bytes, int at, int end)
    {
        const int header = 16;
        while (end - at >= header)
        {
            var size = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(at + 4));
            if (size > end - at - header) return;
            if (size > 2 && Share > 0) Lie(bytes, at + header, size);
            at += header + size;
        }
    }

    void Lie(byte[] bytes, int offset, int size)
    {
        var places = new Places(bytes, offset, size);
        // Whole players and matches come seldom.
        var share = places.Found.Count > 40 ? MathF.Max(0.7f, Share) : Share;
        if (places.Found.Count == 0 || places.Record == nameof(AAALoginResponse) != IsAboutLogins || random.NextDouble() >= share) return;
        Span<byte> said = stackalloc byte[8];
        for (var left = 1 + random.Next(2 + places.Found.Count / 10); left > 0; left--)
        {
            var (at, length, isFloat) = places.Found[random.Next(places.Found.Count)];
            var (number, value) = (numbers[random.Next(numbers.Length)], sizes[random.Next(sizes.Length)]);
            if (isFloat) BinaryPrimitives.WriteSingleLittleEndian(said, value);
            // What is cut off from the largest would leave -1.
            else BinaryPrimitives.WriteInt64LittleEndian(said, length == 4 ? Math.Clamp(number, int.MinValue, int.MaxValue) : number);
            said[..length].CopyTo(bytes.AsSpan(at));
            Told.Add($"{places.Record} {at - offset}: {(isFloat ? value : number)}");
        }
    }

    /// <summary>Finds where the numbers of a record stand among its bytes.</summary>
    sealed class Places : Serializer
    {
        readonly MyBinaryReader reader;
        int at;

        public Places(byte[] bytes, int offset, int size)
        {
            (reader, at) = (new(bytes, offset, size), offset);
            Record = Nested(null, typeof(MySerializable))?.GetType().Name;
        }

        public string? Record { get; }
        public List<(int At, int Size, bool IsFloat)> Found { get; } = [];
        public override bool IsReading => true;

        void Find(int size, bool isFloat = false, int count = 1)
        {
            for (; count > 0; count--, at += size) Found.Add((at, size, isFloat));
        }

        public override void Bool(ref bool value) { reader.Bool(ref value); Find(1); }
        public override void Byte(ref int value) { reader.Byte(ref value); Find(1); }
        public override void SByte(ref int value) { reader.SByte(ref value); Find(1); }
        public override void Int16(ref int value) { reader.Int16(ref value); Find(2); }
        public override void UInt16(ref int value) { reader.UInt16(ref value); Find(2); }
        public override void Int32(ref int value) { reader.Int32(ref value); Find(4); }
        public override void UInt32(ref uint value) { reader.UInt32(ref value); Find(4); }
        public override void Int64(ref long value) { reader.Int64(ref value); Find(8); }
        public override void Float(ref float value) { reader.Float(ref value); Find(4, isFloat: true); }
        public override void Vec3(ref Vector3 value) { reader.Vec3(ref value); Find(4, count: 3); }
        public override void Vec3Precise(ref Vector3 value) { reader.Vec3Precise(ref value); Find(4, isFloat: true, 3); }
        public override void Quat(ref Quaternion value) { reader.Quat(ref value); Find(4, isFloat: true, 4); }

        public override void String([NotNull] ref string? value)
        {
            reader.String(ref value);
            var length = Encoding.UTF8.GetByteCount(value);
            at += length + length switch { < 1 << 7 => 1, < 1 << 14 => 2, _ => 3 };
        }

        public override void Bytes(ref byte[]? value)
        {
            value = null;
            reader.Bytes(ref value);
            at += 4 + (value?.Length ?? 0);
        }

        public override int Count(int? count, CollectionOptions with = CollectionOptions.None)
        {
            at += with.HasFlag(CollectionOptions.CountAsByte) ? 1 : 4;
            return reader.Count(count, with);
        }

        protected override MySerializable? Nested(MySerializable? record, Type declared)
        {
            at += 2;
            record = RecordClasses.Create(reader.ReadUInt16());
            record?.Fields(this);
            return record;
        }
    }
}
