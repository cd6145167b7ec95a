using System.Buffers.Binary;

namespace KeelNetExt;

/// <summary>
/// One end of a KCP conversation: it turns datagrams that get lost, doubled and out of order into a stream of bytes that doesn't.
/// What is sent between two flushes shares segments. Lost ones go out again when later ones were acknowledged twice, or when their time is
/// up. On a link that loses some, small ones are copied into the next datagrams in any case, so that a lost one doesn't hold up a match for
/// a whole round trip. A peer who is heard again after a silence gets at once what he has missed. It has no thread and no clock of its own;
/// times are milliseconds.
/// </summary>
sealed class Kcp(uint conversation, Kcp.Output output)
{
    /// <summary>Sends a datagram, which is only valid during the call.</summary>
    public delegate void Output(ReadOnlySpan<byte> datagram);

    public const int MostBytes = 1400, Header = 24;
    const int MostData = MostBytes - Header;
    const int Window = 256, FastResend = 2;
    const int SmallData = 1000, MostCopies = 2, CopyAfter = 10, DistrustFor = 10000;
    const int Silence = 500;
    const int LeastTimeout = 30, MostTimeout = 5000, LeastProbe = 500, MostProbe = 10000;
    const byte Push = 81, Acknowledge = 82, AskWindow = 83, TellWindow = 84;

    readonly Queue<byte[]> waiting = new();
    readonly List<Segment> sent = [];
    readonly Dictionary<uint, byte[]> early = [];
    readonly Queue<byte[]> received = new();
    readonly List<(uint Number, uint Time)> acknowledgements = [];

    /// <summary>What was sent when. Each is acknowledged by itself, a copy too; one that never is was lost on its way or back.</summary>
    readonly List<(uint Number, uint Time)> unanswered = [];

    readonly byte[] datagram = new byte[MostBytes];

    int length, readOfFirst;
    uint nextSent, firstUnacknowledged, nextReceived;
    int peerWindow = Window;
    int smoothTrip, tripVariation, timeout = 200;
    bool tellWindow;
    int probeWait;
    uint probeAt, heardAt;
    uint? lostAt;

    sealed class Segment(byte[] data)
    {
        public byte[] Data = data;
        public uint Number, Time, ResendAt;
        public int Timeout, Skipped, Sends;
        public int Copies;
    }

    /// <summary>The bytes that the peer has not acknowledged yet, about.</summary>
    public int UnsentBytes => (waiting.Count + sent.Count) * MostData;

    public void Send(ReadOnlySpan<byte> bytes)
    {
        while (!bytes.IsEmpty)
        {
            var part = bytes[..Math.Min(bytes.Length, MostData)];
            waiting.Enqueue(part.ToArray());
            bytes = bytes[part.Length..];
        }
    }

    /// <summary>Takes received bytes in order; the result is how many there were room for.</summary>
    public int Receive(Span<byte> into)
    {
        var count = 0;
        while (count < into.Length && received.TryPeek(out var first))
        {
            var part = first.AsSpan(readOfFirst, Math.Min(first.Length - readOfFirst, into.Length - count));
            part.CopyTo(into[count..]);
            count += part.Length;
            readOfFirst += part.Length;
            if (readOfFirst < first.Length) break;
            readOfFirst = 0;
            if (received.Count == Window) tellWindow = true;
            received.Dequeue();
            TakeInOrder();
        }
        return count;
    }

    /// <summary>Reads a datagram of the peer. One that is not whole is dropped from the first bad segment on.</summary>
    public void Input(ReadOnlySpan<byte> bytes, uint now)
    {
        if (now - heardAt > Silence) ForgetPauses();
        heardAt = now;
        var highest = firstUnacknowledged;
        var highestTime = now;
        while (bytes.Length >= Header && BinaryPrimitives.ReadUInt32LittleEndian(bytes) == conversation)
        {
            var command = bytes[4];
            var window = BinaryPrimitives.ReadUInt16LittleEndian(bytes[6..]);
            var time = BinaryPrimitives.ReadUInt32LittleEndian(bytes[8..]);
            var number = BinaryPrimitives.ReadUInt32LittleEndian(bytes[12..]);
            var expected = BinaryPrimitives.ReadUInt32LittleEndian(bytes[16..]);
            var size = BinaryPrimitives.ReadInt32LittleEndian(bytes[20..]);
            if (size is < 0 or > MostData || size > bytes.Length - Header || command is < Push or > TellWindow) return;
            var data = bytes.Slice(Header, size);
            bytes = bytes[(Header + size)..];

            peerWindow = window;
            switch (command)
            {
                case Acknowledge:
                    if (unanswered.Remove((number, time))) Measure((int)(now - time));
                    sent.RemoveAll(segment => segment.Number == number);
                    if (IsBefore(highest, number)) (highest, highestTime) = (number, time);
                    break;
                case Push:
                    if (!IsBefore(number, nextReceived + Window)) break;
                    acknowledgements.Add((number, time));
                    if (!IsBefore(number, nextReceived)) early.TryAdd(number, data.ToArray());
                    TakeInOrder();
                    break;
                case AskWindow:
                    tellWindow = true;
                    break;
            }
            sent.RemoveAll(segment => IsBefore(segment.Number, expected));
            firstUnacknowledged = sent.Count > 0 ? sent[0].Number : nextSent;
        }
        // What was sent before an acknowledged later segment, and not since, is probably lost.
        foreach (var segment in sent)
            if (IsBefore(segment.Number, highest) && !IsBefore(highestTime, segment.Time))
                segment.Skipped++;
    }

    /// <summary>Sends all that is due.</summary>
    public void Flush(uint now)
    {
        foreach (var (number, time) in acknowledgements) Write(Acknowledge, number, time, []);
        acknowledgements.Clear();
        ProbeWindow(now);
        if (tellWindow) Write(TellWindow, 0, 0, []);
        tellWindow = false;

        var end = firstUnacknowledged + (uint)Math.Min(Window, peerWindow);
        while (waiting.Count > 0 && IsBefore(nextSent, end))
        {
            sent.Add(new Segment(TakeWaiting()) { Number = nextSent });
            nextSent++;
        }
        var isDistrusted = LosesSome(now);
        foreach (var segment in sent)
        {
            if (segment.Sends == 0) segment.Timeout = timeout;
            else if (!IsBefore(now, segment.ResendAt)) segment.Timeout = Math.Min(segment.Timeout + segment.Timeout / 2, MostTimeout);
            else if (segment.Skipped < FastResend)
            {
                // It isn't due again; at most a copy goes along.
                if (isDistrusted && IsCopyDue(segment, now))
                {
                    segment.Copies++;
                    Write(segment, now);
                }
                continue;
            }
            segment.Sends++;
            segment.Skipped = 0;
            segment.Time = now;
            segment.ResendAt = now + (uint)segment.Timeout;
            Write(segment, now);
        }
        SendDatagram();
    }

    static bool IsCopyDue(Segment segment, uint now) => segment.Copies < MostCopies
        && segment.Data.Length <= SmallData && now - segment.Time >= CopyAfter * (segment.Copies + 1);

    /// <summary>As much as one segment holds: each would cost a header, and an acknowledgement.</summary>
    byte[] TakeWaiting()
    {
        var data = waiting.Dequeue();
        while (waiting.TryPeek(out var next) && data.Length + next.Length <= MostData) data = [.. data, .. waiting.Dequeue()];
        return data;
    }

    /// <summary>A new link has to earn its trust, and one that has lost something to earn it again.</summary>
    bool LosesSome(uint now)
    {
        while (unanswered.Count > 0 && now - unanswered[0].Time > 2 * timeout)
        {
            unanswered.RemoveAt(0);
            lostAt = now;
        }
        lostAt ??= now;
        return now - lostAt < DistrustFor;
    }

    /// <summary>The pauses between tries have grown in vain. What is overdue by the usual time goes out at once.</summary>
    void ForgetPauses()
    {
        foreach (var segment in sent)
        {
            segment.Timeout = timeout;
            segment.ResendAt = segment.Time + (uint)timeout;
            segment.Copies = 0;
        }
    }

    void TakeInOrder()
    {
        while (received.Count < Window && early.Remove(nextReceived, out var next))
        {
            received.Enqueue(next);
            nextReceived++;
        }
    }

    /// <summary>A peer that has no room is asked now and then whether it has some again.</summary>
    void ProbeWindow(uint now)
    {
        if (peerWindow > 0) probeWait = 0;
        else if (probeWait == 0)
        {
            probeWait = LeastProbe;
            probeAt = now + LeastProbe;
        }
        else if (!IsBefore(now, probeAt))
        {
            probeWait = Math.Min(probeWait + probeWait / 2, MostProbe);
            probeAt = now + (uint)probeWait;
            Write(AskWindow, 0, 0, []);
        }
    }

    void Measure(int trip)
    {
        if (smoothTrip == 0)
        {
            smoothTrip = Math.Max(trip, 1);
            tripVariation = trip / 2;
        }
        else
        {
            tripVariation = (3 * tripVariation + Math.Abs(trip - smoothTrip)) / 4;
            smoothTrip = Math.Max((7 * smoothTrip + trip) / 8, 1);
        }
        timeout = Math.Clamp(smoothTrip + Math.Max(10, 4 * tripVariation), LeastTimeout, MostTimeout);
    }

    void Write(Segment segment, uint now)
    {
        unanswered.Add((segment.Number, now));
        Write(Push, segment.Number, now, segment.Data);
    }

    void Write(byte command, uint number, uint time, ReadOnlySpan<byte> data)
    {
        if (length + Header + data.Length > MostBytes) SendDatagram();
        var segment = datagram.AsSpan(length);
        BinaryPrimitives.WriteUInt32LittleEndian(segment, conversation);
        segment[4] = command;
        segment[5] = 0;
        BinaryPrimitives.WriteUInt16LittleEndian(segment[6..], (ushort)Math.Max(Window - received.Count, 0));
        BinaryPrimitives.WriteUInt32LittleEndian(segment[8..], time);
        BinaryPrimitives.WriteUInt32LittleEndian(segment[12..], number);
        BinaryPrimitives.WriteUInt32LittleEndian(segment[16..], nextReceived);
        BinaryPrimitives.WriteInt32LittleEndian(segment[20..], data.Length);
        data.CopyTo(segment[Header..]);
        length += Header + data.Length;
    }

    void SendDatagram()
    {
        if (length > 0) output(datagram.AsSpan(0, length));
        length = 0;
    }

    static bool IsBefore(uint a, uint b) => (int)(a - b) < 0;
}
