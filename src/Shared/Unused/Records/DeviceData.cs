/*
 * Describes the player's device as a flat record, whose Fields method passes each value by
 * reference so that the serializer can read or replace it.
 */
namespace Common;

/// <summary>The device that the player uses.</summary>
public class DeviceData : RequestData
{
    /// <summary>
    /// Null until assigned, unlike the other strings, which start empty.
    /// </summary>
    public string Channel;
    public string DeviceModel = "";
    public string DeviceType = "";
    public string OperatingSystem = "";
    public string ProcessorType = "";
    public int ProcessorCount, MemorySize;
    public string GraphicsDeviceName = "";
    public int GraphicsMemorySize, GraphicsShaderLevel;

    public override void Fields(Serializer w)
    {
        // Base fields go first; sender and receiver must agree on this call order.
        base.Fields(w);
        w.String(ref Channel);
        w.String(ref DeviceModel);
        w.String(ref DeviceType);
        w.String(ref OperatingSystem);
        w.String(ref ProcessorType);
        w.Int32(ref ProcessorCount);
        w.Int32(ref MemorySize);
        w.String(ref GraphicsDeviceName);
        w.Int32(ref GraphicsMemorySize);
        w.Int32(ref GraphicsShaderLevel);
    }
}
