using System.Numerics;
using Common;

namespace WireTests;

/// <summary>The bytes of each word, worked out by hand.</summary>
public class EncodingTests
{
    enum Colour { Red, Green = 3 }

    /// <summary>A record whose fields are whatever a test says.</summary>
    sealed class Sample(Action<Wire> fields) : MySerializable
    {
        public override void Fields(Wire w) => fields(w);
    }

    static string Write(Action<Wire> fields)
    {
        using var writer = new MyBinaryWriter();
        new Sample(fields).Serialize(writer);
        return Convert.ToHexString(writer.Written);
    }

    static void Read(string hex, Action<Wire> fields) => new Sample(fields).DeSerialize(new MyBinaryReader(Convert.FromHexString(hex)));

    static void Travels<T>(T value, Word<T> word, string hex) => Travels(value, word, hex, value);

    /// <summary>Writes a value, compares the bytes and reads them back.</summary>
    static void Travels<T>(T value, Word<T> word, string hex, T arrives)
    {
        Assert.Equal(hex, Write(w => word(w, ref value)));
        T read = default!;
        Read(hex, w => word(w, ref read));
        Assert.Equal(arrives, read);
    }

    [Fact]
    public void Numbers_are_little_endian_and_cut_to_their_width()
    {
        Travels(true, As.Bool, "01");
        Travels(0x1FE, As.Byte, "FE", 0xFE);
        Travels(-2, As.SByte, "FE");
        Travels(200, As.SByte, "C8", -56);
        Travels(-2, As.Int16, "FEFF");
        Travels(70000, As.UInt16, "7011", 4464);
        Travels(0x01020304, As.Int32, "04030201");
        Travels(0xFFFFFFFE, As.UInt32, "FEFFFFFF");
        Travels(-2L, As.Int64, "FEFFFFFFFFFFFFFF");
        Travels(1.5f, As.Float, "0000C03F");
        Travels(Colour.Green, As.Byte, "03");
        Travels(Colour.Green, As.Name, "05477265656E");
    }

    [Fact]
    public void Texts_carry_their_length_in_groups_of_seven_bits()
    {
        Travels("", As.String, "00");
        Travels("Aé中", As.String, "0641C3A9E4B8AD");
        Travels(new string('a', 200), As.String, "C801" + string.Concat(Enumerable.Repeat("61", 200)));
    }

    [Fact]
    public void Vectors_travel_in_thousandths_or_exactly_and_rotations_begin_with_w()
    {
        Travels(new Vector3(1.2345f, -1.2345f, -0.0009f), As.Vec3, "D20400002EFBFFFF00000000", new Vector3(1.234f, -1.234f, 0));
        Travels(new Vector3(1.5f, -2, 0), As.Vec3P, "0000C03F000000C000000000");
        Travels(new Quaternion(0.5f, 1, 2, 4), As.Quat, "000080400000003F0000803F00000040");
    }

    [Fact]
    public void Collections_begin_with_their_count()
    {
        Travels<List<int>>([1, 2, 3], As.Int32List, "03000000010000000200000003000000");
        Travels<List<int>>([1, -1], (w, ref ids) => w.List(ref ids, As.Int16, With.ByteCount), "020100FFFF");
        Travels(new Dictionary<Colour, bool> { [Colour.Green] = true }, (w, ref d) => w.Dict(ref d, As.Int16, As.Bool), "01000000030001");
        Travels(new Dictionary<int, List<int>> { [7] = [1] }, (w, ref d) => w.Dict(ref d, As.Byte, As.Int32List, With.ByteCount),
            "01070100000001000000");

        List<int> none = null!;
        Assert.Equal("00", Write(w => w.List(ref none, As.Int32, With.ByteCount | With.NoneAsEmpty)));
        Assert.Throws<WireException>(() => Write(w => w.List(ref none, As.Int32)));
        var many = Enumerable.Range(0, 256).ToList();
        Assert.Throws<WireException>(() => Write(w => w.List(ref many, As.Int32, With.ByteCount)));
    }

    [Fact]
    public void Two_lists_travel_as_pairs()
    {
        List<Colour> keys = [Colour.Green];
        List<int> values = [5];
        Assert.Equal("0100000003000500", Write(w => w.Pairs(ref keys, ref values, As.Int16, As.Int16)));
        (keys, values) = ([], []);
        Read("0100000003000500", w => w.Pairs(ref keys, ref values, As.Int16, As.Int16));
        Assert.Equal([Colour.Green], keys);
        Assert.Equal([5], values);
    }

    [Fact]
    public void Empty_byte_blocks_leave_the_field_as_it_was()
    {
        byte[]? block = [1, 2], none = null;
        Assert.Equal("020000000102", Write(w => w.Bytes(ref block)));
        Assert.Equal("00000000", Write(w => w.Bytes(ref none)));
        Read("00000000", w => w.Bytes(ref block));
        Assert.Equal([1, 2], block);
    }

    [Theory]
    [InlineData("a negative count", "FFFFFFFF")]
    [InlineData("a count that needs more memory than there are bytes", "FFFFFF7F00")]
    [InlineData("a count cut short", "0100")]
    public void Impossible_counts_fail_before_memory_is_taken(string _, string hex)
    {
        List<int> ids = [];
        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Throws<WireException>(() => Read(hex, w => w.List(ref ids, As.Int32)));
        Assert.True(GC.GetAllocatedBytesForCurrentThread() - before < 100_000);
    }

    [Theory]
    [InlineData("FFFFFFFF1F")]
    [InlineData("8080808080")]
    [InlineData("0561")]
    [InlineData("")]
    public void Malformed_texts_fail(string hex)
    {
        string? text = null;
        Assert.Throws<WireException>(() => Read(hex, w => w.String(ref text)));
    }
}
