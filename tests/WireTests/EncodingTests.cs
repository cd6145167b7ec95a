/*
 * Pins the wire format of the codecs byte by byte. `Write` and `Read` wrap a lambda in a `Sample`
 * record and pass it through a real writer or reader. `Check` joins the two: it writes a value,
 * compares the hex and reads the same hex back, which one delegate can do because a codec takes
 * its value by reference. The last tests give `Read` damaged input and expect a `WireException`.
 */
using System.Numerics;
using Common;

namespace WireTests;

/// <summary>The bytes of each codec, computed by hand.</summary>
public class EncodingTests
{
    /// <summary>
    /// Green is 3 although its position is 1, so a codec that wrote positions instead of values
    /// would fail.
    /// </summary>
    enum Colour { Red, Green = 3 }

    /// <summary>A record whose fields are defined by the test.</summary>
    sealed class Sample(Action<Serializer> fields) : MySerializable
    {
        public override void Fields(Serializer w) => fields(w);
    }

    static string Write(Action<Serializer> fields)
    {
        using var writer = new MyBinaryWriter();
        new Sample(fields).Serialize(writer);
        return Convert.ToHexString(writer.WrittenSpan);
    }

    static void Read(string hex, Action<Serializer> fields) =>
        new Sample(fields).DeSerialize(new MyBinaryReader(Convert.FromHexString(hex)));

    static void Check<T>(T value, Codec<T> codec, string hex) => Check(value, codec, hex, value);

    /// <summary>Writes a value, compares the bytes and reads them back.</summary>
    static void Check<T>(T value, Codec<T> codec, string hex, T expected)
    {
        Assert.Equal(hex, Write(w => codec(w, ref value)));
        T read = default!;
        Read(hex, w => codec(w, ref read));
        Assert.Equal(expected, read);
    }

    [Fact]
    public void Numbers_are_little_endian_and_cut_to_their_width()
    {
        Check(true, Codecs.Bool, "01");
        Check(0x1FE, Codecs.Byte, "FE", 0xFE);
        Check(-2, Codecs.SByte, "FE");
        // One byte is kept: 200 is C8, which as a signed byte reads 200 - 256 = -56.
        Check(200, Codecs.SByte, "C8", -56);
        Check(-2, Codecs.Int16, "FEFF");
        // 70000 - 65536 = 4464, or 0x1170, and the low byte 70 goes first.
        Check(70000, Codecs.UInt16, "7011", 4464);
        Check(0x01020304, Codecs.Int32, "04030201");
        Check(0xFFFFFFFE, Codecs.UInt32, "FEFFFFFF");
        Check(-2L, Codecs.Int64, "FEFFFFFFFFFFFFFF");
        Check(1.5f, Codecs.Float, "0000C03F");
        Check(Colour.Green, Codecs.Byte, "03");
        Check(Colour.Green, Codecs.Name, "05477265656E");
    }

    [Fact]
    public void Strings_begin_with_their_length_in_groups_of_seven_bits()
    {
        Check("", Codecs.String, "00");
        // The length counts UTF-8 bytes, not characters: 1 for A, 2 for é and 3 for 中 make 6.
        Check("Aé中", Codecs.String, "0641C3A9E4B8AD");
        // 200 needs two groups: the low seven bits, 0x48, become C8 with the continuation bit, and
        // the remaining 1 follows as 01.
        Check(new string('a', 200), Codecs.String, "C801" + string.Concat(Enumerable.Repeat("61", 200)));
    }

    [Fact]
    public void Vectors_are_written_in_thousandths_or_exactly_and_rotations_begin_with_w()
    {
        // Thousandths are cut toward zero, not rounded down: 1234.5 becomes 1234 (0x04D2), -1234.5
        // becomes -1234 and -0.9 becomes 0.
        Check(new Vector3(1.2345f, -1.2345f, -0.0009f), Codecs.Vec3, "D20400002EFBFFFF00000000", new Vector3(1.234f, -1.234f, 0));
        Check(new Vector3(1.5f, -2, 0), Codecs.Vec3Precise, "0000C03F000000C000000000");
        // The constructor takes x, y, z, w, so w is the 4, whose bytes 00008040 come first.
        Check(new Quaternion(0.5f, 1, 2, 4), Codecs.Quat, "000080400000003F0000803F00000040");
    }

    [Fact]
    public void Collections_begin_with_their_count()
    {
        Check<List<int>>([1, 2, 3], Codecs.Int32List, "03000000010000000200000003000000");
        Check<List<int>>([1, -1], (w, ref ids) => w.List(ref ids, Codecs.Int16, CollectionOptions.CountAsByte), "020100FFFF");
        Check(new Dictionary<Colour, bool> { [Colour.Green] = true },
            (w, ref d) => w.Dict(ref d, Codecs.Int16, Codecs.Bool), "01000000030001");
        // The option shortens the outer count alone; the list inside keeps its count of four
        // bytes.
        Check(new Dictionary<int, List<int>> { [7] = [1] },
            (w, ref d) => w.Dict(ref d, Codecs.Byte, Codecs.Int32List, CollectionOptions.CountAsByte), "01070100000001000000");

        List<int> none = null!;
        Assert.Equal("00", Write(w => w.List(ref none, Codecs.Int32, CollectionOptions.CountAsByte | CollectionOptions.NullAsEmpty)));
        Assert.Throws<WireException>(() => Write(w => w.List(ref none, Codecs.Int32)));
        // 256 is one more than a count byte can hold, so writing has to throw instead of wrapping
        // to 00.
        var many = Enumerable.Range(0, 256).ToList();
        Assert.Throws<WireException>(() => Write(w => w.List(ref many, Codecs.Int32, CollectionOptions.CountAsByte)));
        // `many` still holds 256 numbers here, so a count of -1 has to empty it rather than leave
        // it alone.
        Read("FFFFFFFF", w => w.List(ref many, Codecs.Int32, CollectionOptions.NegativeAsEmpty));
        Assert.Empty(many);
    }

    [Fact]
    public void Two_lists_are_written_as_pairs()
    {
        List<Colour> keys = [Colour.Green];
        List<int> values = [5];
        // One count serves both lists; key 0300 and value 0500 then stand side by side.
        Assert.Equal("0100000003000500", Write(w => w.Pairs(ref keys, ref values, Codecs.Int16, Codecs.Int16)));
        (keys, values) = ([], []);
        Read("0100000003000500", w => w.Pairs(ref keys, ref values, Codecs.Int16, Codecs.Int16));
        Assert.Equal([Colour.Green], keys);
        Assert.Equal([5], values);
    }

    [Fact]
    public void Empty_byte_blocks_leave_the_field_as_it_was()
    {
        byte[]? block = [1, 2], none = null;
        Assert.Equal("020000000102", Write(w => w.Bytes(ref block)));
        Assert.Equal("00000000", Write(w => w.Bytes(ref none)));
        // A length of zero does not assign the field, so the two earlier bytes remain.
        Read("00000000", w => w.Bytes(ref block));
        Assert.Equal([1, 2], block);
    }

    [Theory]
    [InlineData("a negative count", "FFFFFFFF")]
    [InlineData("a count that needs more memory than there are bytes", "FFFFFF7F00")]
    [InlineData("a count cut short", "0100")]
    public void Impossible_counts_fail_before_memory_is_allocated(string _, string hex)
    {
        List<int> ids = [];
        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Throws<WireException>(() => Read(hex, w => w.List(ref ids, Codecs.Int32)));
        // FFFFFF7F announces 2147483647 numbers, about 8 GB of memory. The limit is not zero
        // because the exception and the reader allocate a little themselves.
        Assert.True(GC.GetAllocatedBytesForCurrentThread() - before < 100_000);
    }

    /// <summary>
    /// In order: a fifth group with more bits than a 32-bit length has left, a length whose
    /// continuation bit is still set in the fifth byte, five bytes announced but one present, and
    /// no length at all.
    /// </summary>
    [Theory]
    [InlineData("FFFFFFFF1F")]
    [InlineData("8080808080")]
    [InlineData("0561")]
    [InlineData("")]
    public void Malformed_strings_fail(string hex)
    {
        string? text = null;
        Assert.Throws<WireException>(() => Read(hex, w => w.String(ref text)));
    }
}
