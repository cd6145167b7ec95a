using Common;

namespace WireTests;

/// <summary>Payloads may come from anyone. Whatever they contain, reading them must end soon and take little memory.</summary>
public class DamagedPayloadTests
{
    readonly TestHost host = TestHost.Start();

    [Fact]
    public void Damaged_payloads_do_no_harm() => Read(20);

    [Fact(Explicit = true)]
    public void Many_damaged_payloads_do_no_harm() => Read(3_000);

    [Fact]
    public void Records_that_are_nested_too_deeply_fail()
    {
        // A forwarded message that holds a forwarded message, and so on.
        byte[] Nest(int depth) => [.. Enumerable.Repeat<byte[]>([0x01, 0x05, .. new byte[12]], depth).SelectMany(level => level), 0, 0];
        Assert.NotNull(SerializeUtils.Deserialize(Nest(65)));
        Assert.Empty(host.Errors);
        Assert.Null(SerializeUtils.Deserialize(Nest(66)));
        Assert.Null(SerializeUtils.Deserialize(Nest(1_000_000)));
        Assert.Equal(2, host.Errors.Count);
    }

    [Fact]
    public void Nested_counts_cannot_claim_more_elements_than_there_is_data()
    {
        // Nested lists, each of which claims a million elements, followed by an unknown id.
        byte[] level = [114, 0, .. new byte[16], 0x40, 0x42, 0x0F, 0];
        var payload = new byte[2_000_000];
        payload.AsSpan().Fill(0xFF);
        for (var i = 0; i < 60; i++) level.CopyTo(payload, i * level.Length);
        Assert.True(AllocatedBytes(payload) < 1_000_000);
        Assert.Single(host.Errors);
    }

    void Read(int rounds)
    {
        var random = new Random(1);
        foreach (var id in Enum.GetValues<SerializeType>())
        {
            if (RecordClasses.Create((int)id) is not { } record) continue;
            var original = SerializeUtils.Serialize(Filler.Fill(record))!;
            for (var round = 0; round < rounds; round++)
            {
                host.Errors.Clear();
                var payload = Damaged.Copy(original, random);
                var allocated = AllocatedBytes(payload);
                Assert.True(allocated < 200_000 + 200 * payload.Length, $"{allocated} bytes for {Convert.ToHexString(payload)}");
                // A rotation that isn't a number is logged twice: the value, and that the read failed.
                Assert.True(host.Errors.Count <= 2, $"{host.Errors.Count} lines for {Convert.ToHexString(payload)}");
            }
        }
    }

    static long AllocatedBytes(byte[] payload)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        SerializeUtils.Deserialize(payload);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
