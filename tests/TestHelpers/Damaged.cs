using System.Buffers.Binary;

namespace TestHelpers;

/// <summary>Payloads as faulty connections and attackers produce them.</summary>
static class Damaged
{
    /// <summary>Copies a valid payload and changes, cuts or replaces what follows its id.</summary>
    public static byte[] Copy(byte[] original, Random random)
    {
        var payload = (byte[])original.Clone();
        if (payload.Length == 2 || random.Next(8) == 0)
        {
            payload = new byte[2 + random.Next(300)];
            random.NextBytes(payload);
            original.AsSpan(0, 2).CopyTo(payload);
            return payload;
        }
        for (var i = random.Next(4); i >= 0; i--)
        {
            var at = random.Next(2, payload.Length);
            if (random.Next(2) == 0) payload[at] = (byte)random.Next(256);
            else if (at + 4 <= payload.Length) BinaryPrimitives.WriteInt32LittleEndian(payload.AsSpan(at), BadCount());
        }
        return random.Next(4) == 0 ? payload[..random.Next(2, payload.Length)] : payload;

        int BadCount() => random.Next(4) switch
        {
            0 => -1,
            1 => int.MaxValue,
            2 => payload.Length,
            _ => random.Next(1000),
        };
    }
}
