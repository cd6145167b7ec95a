using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Client;

/// <summary>Information about the machine that the client runs on.</summary>
public static class DeviceInfo
{
    /// <summary>An anonymous identifier that stays the same for this user on this machine.</summary>
    public static string UniqueId { get; } = Convert.ToHexString(
        SHA256.HashData(Encoding.UTF8.GetBytes($"{GetMachineId()}/{Environment.UserName}")).AsSpan(0, 16));

    public static string Model => RuntimeInformation.RuntimeIdentifier;
    public static string Type => "Desktop";
    public static string OperatingSystem => RuntimeInformation.OSDescription;
    public static string ProcessorType => RuntimeInformation.ProcessArchitecture.ToString();
    public static int ProcessorCount => Environment.ProcessorCount;

    /// <summary>In megabytes.</summary>
    public static int MemorySize => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    static string GetMachineId()
    {
        const string file = "/etc/machine-id";
        return File.Exists(file) ? File.ReadAllText(file).Trim() : Environment.MachineName;
    }
}
