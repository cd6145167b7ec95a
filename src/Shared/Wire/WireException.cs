namespace Common;

/// <summary>Thrown when a record can't be written or received data can't be read. The entire record is discarded.</summary>
public sealed class WireException(string message) : Exception(message);
