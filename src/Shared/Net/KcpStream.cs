namespace KeelNetExt;

/// <summary>
/// Reads and writes a conversation as a stream. Reading 0 bytes means that nothing has arrived yet, not that the stream has ended.
/// </summary>
sealed class KcpStream(Kcp kcp) : Stream
{
    public override bool CanRead => true;
    public override bool CanWrite => true;
    public override bool CanSeek => false;
    public override long Length => throw new NotSupportedException();
    public override long Position { get => throw new NotSupportedException(); set => throw new NotSupportedException(); }

    public override int Read(Span<byte> into) => kcp.Receive(into);
    public override void Write(ReadOnlySpan<byte> bytes) => kcp.Send(bytes);
    public override int Read(byte[] into, int offset, int count) => Read(into.AsSpan(offset, count));
    public override void Write(byte[] bytes, int offset, int count) => Write(bytes.AsSpan(offset, count));
    public override void Flush() { }
    public override long Seek(long offset, SeekOrigin from) => throw new NotSupportedException();
    public override void SetLength(long length) => throw new NotSupportedException();
}
