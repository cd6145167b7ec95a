namespace Common;

/// <summary>A record can't be written, or bytes are no record. The whole of it fails.</summary>
public sealed class WireException(string message) : Exception(message);
