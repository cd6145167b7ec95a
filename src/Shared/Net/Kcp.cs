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

    public const int MaxDatagramBytes = 1400, HeaderBytes = 24;
    const int MaxSegmentBytes = MaxDatagramBytes - HeaderBytes;
    const int Window = 256, FastResend = 2;
    const int MaxCopiedBytes = 1000, MaxCopies = 2, CopyIntervalMilliseconds = 10, LossyMilliseconds = 10000;
    const int SilenceMilliseconds = 500;
    const int MinTimeout = 30, MaxTimeout = 5000, MinProbeInterval = 500, MaxProbeInterval = 10000;
    const byte Push = 81, Acknowledge = 82, AskWindow = 83, TellWindow = 84;

    readonly Queue<byte[]> sendQueue = new();
    readonly List<Segment> unacknowledged = [];
    readonly Dictionary<uint, byte[]> outOfOrder = [];
    readonly Queue<byte[]> receiveQueue = new();
    readonly List<(uint Number, uint Time)> pendingAcknowledgements = [];

    /// <summary>What was sent when. Each is acknowledged by itself, a copy too; one that never is was lost on its way or back.</summary>
    readonly List<(uint Number, uint Time)> pendingTransmissions = [];

    readonly byte[] datagram = new byte[MaxDatagramBytes];

    int length, receiveOffset;
    uint nextSent, firstUnacknowledged, nextReceived;
    int peerWindow = Window;
    int smoothedRtt, rttVariation, timeout = 200;
    bool tellWindow;
    int probeInterval;
    uint nextProbeTime, lastReceiveTime;
    uint? lastLossTime;

    sealed class Segment(byte[] data)
    {
        public byte[] Data = data;
        public uint Number, Time, ResendTime;
        public int Timeout, Skipped, Sends;
        public int Copies;
    }

    /// <summary>The bytes that the peer has not acknowledged yet, about.</summary>
    public int UnsentBytes => (sendQueue.Count + unacknowledged.Count) * MaxSegmentBytes;

    public void Send(ReadOnlySpan<byte> bytes)
    {
        while (!bytes.IsEmpty)
        {
            var part = bytes[..Math.Min(bytes.Length, MaxSegmentBytes)];
            sendQueue.Enqueue(part.ToArray());
            bytes = bytes[part.Length..];
        }
    }

    /// <summary>Takes received bytes in order; the result is how many there were room for.</summary>
    public int Receive(Span<byte> into)
    {
        var count = 0;
        while (count < into.Length && receiveQueue.TryPeek(out var first))
        {
            var part = first.AsSpan(receiveOffset, Math.Min(first.Length - receiveOffset, into.Length - count));
            part.CopyTo(into[count..]);
            count += part.Length;
            receiveOffset += part.Length;
            if (receiveOffset < first.Length) break;
            receiveOffset = 0;
            if (receiveQueue.Count == Window) tellWindow = true;
            receiveQueue.Dequeue();
            DeliverInOrder();
        }
        return count;
    }

    /// <summary>Reads a datagram of the peer. One that is not whole is dropped from the first bad segment on.</summary>
    public void Input(ReadOnlySpan<byte> bytes, uint now)
    {
        if (now - lastReceiveTime > SilenceMilliseconds) ResetBackoff();
        lastReceiveTime = now;
        var highest = firstUnacknowledged;
        var highestTime = now;
        while (bytes.Length >= HeaderBytes && BinaryPrimitives.ReadUInt32LittleEndian(bytes) == conversation)
        {
            var command = bytes[4];
            var window = BinaryPrimitives.ReadUInt16LittleEndian(bytes[6..]);
            var time = BinaryPrimitives.ReadUInt32LittleEndian(bytes[8..]);
            var number = BinaryPrimitives.ReadUInt32LittleEndian(bytes[12..]);
            var expected = BinaryPrimitives.ReadUInt32LittleEndian(bytes[16..]);
            var size = BinaryPrimitives.ReadInt32LittleEndian(bytes[20..]);
            if (size is < 0 or > MaxSegmentBytes || size > bytes.Length - HeaderBytes || command is < Push or > TellWindow) return;
            var data = bytes.Slice(HeaderBytes, size);
            bytes = bytes[(HeaderBytes + size)..];

            peerWindow = window;
            switch (command)
            {
                case Acknowledge:
                    if (pendingTransmissions.Remove((number, time))) UpdateRtt((int)(now - time));
                    unacknowledged.RemoveAll(segment => segment.Number == number);
                    if (IsBefore(highest, number)) (highest, highestTime) = (number, time);
                    break;
                case Push:
                    if (!IsBefore(number, nextReceived + Window)) break;
                    pendingAcknowledgements.Add((number, time));
                    if (!IsBefore(number, nextReceived)) outOfOrder.TryAdd(number, data.ToArray());
                    DeliverInOrder();
                    break;
                case AskWindow:
                    tellWindow = true;
                    break;
            }
            unacknowledged.RemoveAll(segment => IsBefore(segment.Number, expected));
            firstUnacknowledged = unacknowledged.Count > 0 ? unacknowledged[0].Number : nextSent;
        }
        // What was sent before an acknowledged later segment, and not since, is probably lost.
        foreach (var segment in unacknowledged)
            if (IsBefore(segment.Number, highest) && !IsBefore(highestTime, segment.Time))
                segment.Skipped++;
    }

    /// <summary>Sends all that is due.</summary>
    public void Flush(uint now)
    {
        foreach (var (number, time) in pendingAcknowledgements) Write(Acknowledge, number, time, []);
        pendingAcknowledgements.Clear();
        ProbeWindow(now);
        if (tellWindow) Write(TellWindow, 0, 0, []);
        tellWindow = false;

        var end = firstUnacknowledged + (uint)Math.Min(Window, peerWindow);
        while (sendQueue.Count > 0 && IsBefore(nextSent, end))
        {
            unacknowledged.Add(new Segment(DequeueSegment()) { Number = nextSent });
            nextSent++;
        }
        var isDistrusted = IsLossy(now);
        foreach (var segment in unacknowledged)
        {
            if (segment.Sends == 0) segment.Timeout = timeout;
            else if (!IsBefore(now, segment.ResendTime)) segment.Timeout = Math.Min(segment.Timeout + segment.Timeout / 2, MaxTimeout);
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
            segment.ResendTime = now + (uint)segment.Timeout;
            Write(segment, now);
        }
        SendDatagram();
    }

    static bool IsCopyDue(Segment segment, uint now) => segment.Copies < MaxCopies
        && segment.Data.Length <= MaxCopiedBytes && now - segment.Time >= CopyIntervalMilliseconds * (segment.Copies + 1);

    /// <summary>As much as one segment holds: each would cost a header, and an acknowledgement.</summary>
    byte[] DequeueSegment()
    {
        var data = sendQueue.Dequeue();
        while (sendQueue.TryPeek(out var next) && data.Length + next.Length <= MaxSegmentBytes) data = [.. data, .. sendQueue.Dequeue()];
        return data;
    }

    /// <summary>A new link has to earn its trust, and one that has lost something to earn it again.</summary>
    bool IsLossy(uint now)
    {
        while (pendingTransmissions.Count > 0 && now - pendingTransmissions[0].Time > 2 * timeout)
        {
            pendingTransmissions.RemoveAt(0);
            lastLossTime = now;
        }
        lastLossTime ??= now;
        return now - lastLossTime < LossyMilliseconds;
    }

    /// <summary>The pauses between tries have grown in vain. What is overdue by the usual time goes out at once.</summary>
    void ResetBackoff()
    {
        foreach (var segment in unacknowledged)
        {
            segment.Timeout = timeout;
            segment.ResendTime = segment.Time + (uint)timeout;
            segment.Copies = 0;
        }
    }

    void DeliverInOrder()
    {
        while (receiveQueue.Count < Window && outOfOrder.Remove(nextReceived, out var next))
        {
            receiveQueue.Enqueue(next);
            nextReceived++;
        }
    }

    /// <summary>A peer that has no room is asked now and then whether it has some again.</summary>
    void ProbeWindow(uint now)
    {
        if (peerWindow > 0) probeInterval = 0;
        else if (probeInterval == 0)
        {
            probeInterval = MinProbeInterval;
            nextProbeTime = now + MinProbeInterval;
        }
        else if (!IsBefore(now, nextProbeTime))
        {
            probeInterval = Math.Min(probeInterval + probeInterval / 2, MaxProbeInterval);
            nextProbeTime = now + (uint)probeInterval;
            Write(AskWindow, 0, 0, []);
        }
    }

    void UpdateRtt(int trip)
    {
        if (smoothedRtt == 0)
        {
            smoothedRtt = Math.Max(trip, 1);
            rttVariation = trip / 2;
        }
        else
        {
            rttVariation = (3 * rttVariation + Math.Abs(trip - smoothedRtt)) / 4;
            smoothedRtt = Math.Max((7 * smoothedRtt + trip) / 8, 1);
        }
        timeout = Math.Clamp(smoothedRtt + Math.Max(10, 4 * rttVariation), MinTimeout, MaxTimeout);
    }

    void Write(Segment segment, uint now)
    {
        pendingTransmissions.Add((segment.Number, now));
        Write(Push, segment.Number, now, segment.Data);
    }

    void Write(byte command, uint number, uint time, ReadOnlySpan<byte> data)
    {
        if (length + HeaderBytes + data.Length > MaxDatagramBytes) SendDatagram();
        var segment = datagram.AsSpan(length);
        BinaryPrimitives.WriteUInt32LittleEndian(segment, conversation);
        segment[4] = command;
        segment[5] = 0;
        BinaryPrimitives.WriteUInt16LittleEndian(segment[6..], (ushort)Math.Max(Window - receiveQueue.Count, 0));
        BinaryPrimitives.WriteUInt32LittleEndian(segment[8..], time);
        BinaryPrimitives.WriteUInt32LittleEndian(segment[12..], number);
        BinaryPrimitives.WriteUInt32LittleEndian(segment[16..], nextReceived);
        BinaryPrimitives.WriteInt32LittleEndian(segment[20..], data.Length);
        data.CopyTo(segment[HeaderBytes..]);
        length += HeaderBytes + data.Length;
    }

    void SendDatagram()
    {
        if (length > 0) output(datagram.AsSpan(0, length));
        length = 0;
    }

    static bool IsBefore(uint a, uint b) => (int)(a - b) < 0;
}
