using System.Buffers.Binary;

namespace KeelNetExt;

/// <summary>
/// One end of a KCP conversation, which turns datagrams that get lost, duplicated and reordered into a reliable stream of bytes. All data
/// sent between two flushes shares segments. A segment is resent when later ones have been acknowledged twice, or when its timeout expires.
/// On a lossy connection, small segments are also copied into the next datagrams, so that a lost datagram doesn't delay a match by a whole
/// round trip. When the peer is heard again after a silence, it immediately gets what it has missed. The class has no thread and no clock
/// of its own; times are in milliseconds.
/// </summary>
sealed class Kcp(uint conversation, Kcp.Output output)
{
    /// <summary>Sends a datagram. The memory is only valid during the call.</summary>
    public delegate void Output(ReadOnlySpan<byte> datagram);

    /// <summary>
    /// Fits into packets of 1280 bytes, which every network with IPv6 carries. Some VPNs and mobile networks silently drop larger packets,
    /// and a segment that never arrives would block all later ones.
    /// </summary>
    public const int MaxDatagramBytes = 1200;

    public const int HeaderBytes = 24;
    const int MaxSegmentBytes = MaxDatagramBytes - HeaderBytes;

    /// <summary>
    /// Peers may use KCP's usual datagrams of 1400 bytes. Larger segments are rejected, because up to <see cref="Window"/> of them stay in
    /// memory while an earlier one is missing.
    /// </summary>
    const int MaxReceivedSegmentBytes = 1400 - HeaderBytes;

    const int Window = 256, FastResend = 2;
    const int MaxCopiedBytes = 1000, MaxCopies = 2, CopyIntervalMilliseconds = 10, LossyMilliseconds = 10000;
    const int SilenceMilliseconds = 500;
    const int MinTimeout = 30, MaxTimeout = 5000, MinProbeInterval = 500, MaxProbeInterval = 10000;
    const byte Push = 81, Acknowledge = 82, AskWindow = 83, TellWindow = 84;

    readonly Queue<byte[]> sendQueue = new();
    readonly List<Segment> unacknowledgedSegments = [];
    readonly Dictionary<uint, byte[]> outOfOrderData = [];
    readonly Queue<byte[]> receiveQueue = new();
    readonly List<(uint Number, uint Time)> pendingAcknowledgements = [];

    /// <summary>
    /// The segment number and time of each unacknowledged transmission, copies included. If no acknowledgement arrives, either the segment
    /// or its acknowledgement was lost.
    /// </summary>
    readonly List<(uint Number, uint Time)> pendingTransmissions = [];

    readonly byte[] datagram = new byte[MaxDatagramBytes];

    int length, receiveOffset;
    uint nextSent, firstUnacknowledged, nextReceived;
    int peerWindow = Window;
    int smoothedRtt, rttVariation, timeout = 200;
    bool mustSendWindow;
    int probeInterval;
    uint nextProbeTime, lastReceiveTime;
    uint? lastLossTime;

    sealed class Segment(byte[] data)
    {
        public byte[] Data = data;
        public uint Number, Time, ResendTime;
        public int Timeout, SkipCount, SendCount;
        public int CopyCount;
    }

    /// <summary>Upper bound for the bytes that the peer hasn't acknowledged yet, including bytes that haven't been sent.</summary>
    public int UnsentBytes => (sendQueue.Count + unacknowledgedSegments.Count) * MaxSegmentBytes;

    public void Send(ReadOnlySpan<byte> bytes)
    {
        while (!bytes.IsEmpty)
        {
            var part = bytes[..Math.Min(bytes.Length, MaxSegmentBytes)];
            sendQueue.Enqueue(part.ToArray());
            bytes = bytes[part.Length..];
        }
    }

    /// <summary>Copies received bytes in their original order and returns how many there were.</summary>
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
            if (receiveQueue.Count == Window) mustSendWindow = true;
            receiveQueue.Dequeue();
            DeliverInOrder();
        }
        return count;
    }

    /// <summary>Processes a datagram from the peer. From the first invalid segment on, the rest of it is ignored.</summary>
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
            if (size is < 0 or > MaxReceivedSegmentBytes || size > bytes.Length - HeaderBytes || command is < Push or > TellWindow) return;
            var data = bytes.Slice(HeaderBytes, size);
            bytes = bytes[(HeaderBytes + size)..];

            peerWindow = window;
            switch (command)
            {
                case Acknowledge:
                    if (pendingTransmissions.Remove((number, time))) UpdateRtt((int)(now - time));
                    unacknowledgedSegments.RemoveAll(segment => segment.Number == number);
                    if (IsBefore(highest, number)) (highest, highestTime) = (number, time);
                    break;
                case Push:
                    if (!IsBefore(number, nextReceived + Window)) break;
                    pendingAcknowledgements.Add((number, time));
                    if (!IsBefore(number, nextReceived)) outOfOrderData.TryAdd(number, data.ToArray());
                    DeliverInOrder();
                    break;
                case AskWindow:
                    mustSendWindow = true;
                    break;
            }
            unacknowledgedSegments.RemoveAll(segment => IsBefore(segment.Number, expected));
            firstUnacknowledged = unacknowledgedSegments.Count > 0 ? unacknowledgedSegments[0].Number : nextSent;
        }
        // A segment is probably lost if another one that was sent later has already been acknowledged.
        foreach (var segment in unacknowledgedSegments)
            if (IsBefore(segment.Number, highest) && !IsBefore(highestTime, segment.Time))
                segment.SkipCount++;
    }

    /// <summary>Sends everything that is due: acknowledgements, window messages, new segments and resends.</summary>
    public void Flush(uint now)
    {
        foreach (var (number, time) in pendingAcknowledgements) Write(Acknowledge, number, time, []);
        pendingAcknowledgements.Clear();
        ProbeWindow(now);
        if (mustSendWindow) Write(TellWindow, 0, 0, []);
        mustSendWindow = false;

        var end = firstUnacknowledged + (uint)Math.Min(Window, peerWindow);
        while (sendQueue.Count > 0 && IsBefore(nextSent, end))
        {
            unacknowledgedSegments.Add(new Segment(DequeueSegment()) { Number = nextSent });
            nextSent++;
        }
        var isLossy = IsLossy(now);
        foreach (var segment in unacknowledgedSegments)
        {
            if (segment.SendCount == 0) segment.Timeout = timeout;
            else if (!IsBefore(now, segment.ResendTime)) segment.Timeout = Math.Min(segment.Timeout + segment.Timeout / 2, MaxTimeout);
            else if (segment.SkipCount < FastResend)
            {
                // Too early for a resend, but a lossy connection gets an extra copy.
                if (isLossy && IsCopyDue(segment, now))
                {
                    segment.CopyCount++;
                    Write(segment, now);
                }
                continue;
            }
            segment.SendCount++;
            segment.SkipCount = 0;
            segment.Time = now;
            segment.ResendTime = now + (uint)segment.Timeout;
            Write(segment, now);
        }
        SendDatagram();
    }

    static bool IsCopyDue(Segment segment, uint now) => segment.CopyCount < MaxCopies
        && segment.Data.Length <= MaxCopiedBytes && now - segment.Time >= CopyIntervalMilliseconds * (segment.CopyCount + 1);

    /// <summary>
    /// Merges queued data into one segment as long as it fits, because each segment costs a header and an acknowledgement.
    /// </summary>
    byte[] DequeueSegment()
    {
        var data = sendQueue.Dequeue();
        while (sendQueue.TryPeek(out var next) && data.Length + next.Length <= MaxSegmentBytes) data = [.. data, .. sendQueue.Dequeue()];
        return data;
    }

    /// <summary>
    /// Whether the connection counts as lossy. That is the case for <see cref="LossyMilliseconds"/> after its start and after each loss.
    /// </summary>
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

    /// <summary>
    /// Resets the resend timeouts, which have grown while the peer was silent, so that everything overdue by the normal timeout is resent
    /// immediately.
    /// </summary>
    void ResetBackoff()
    {
        foreach (var segment in unacknowledgedSegments)
        {
            segment.Timeout = timeout;
            segment.ResendTime = segment.Time + (uint)timeout;
            segment.CopyCount = 0;
        }
    }

    void DeliverInOrder()
    {
        while (receiveQueue.Count < Window && outOfOrderData.Remove(nextReceived, out var next))
        {
            receiveQueue.Enqueue(next);
            nextReceived++;
        }
    }

    /// <summary>Asks a peer whose receive window is full, at growing intervals, whether it has room again.</summary>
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

    void UpdateRtt(int rtt)
    {
        if (smoothedRtt == 0)
        {
            smoothedRtt = Math.Max(rtt, 1);
            rttVariation = rtt / 2;
        }
        else
        {
            rttVariation = (3 * rttVariation + Math.Abs(rtt - smoothedRtt)) / 4;
            smoothedRtt = Math.Max((7 * smoothedRtt + rtt) / 8, 1);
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
