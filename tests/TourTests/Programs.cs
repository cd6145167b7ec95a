using System.Diagnostics;

namespace TourTests;

/// <summary>Starts programs and reads their output.</summary>
static class Programs
{
    /// <summary>Path of the game that was built with the tests.</summary>
    public static string Game { get; } = Path.Combine(AppContext.BaseDirectory, "..", "..", "App", "release", "Tumblix");

    public static bool IsInstalled(string program) =>
        Environment.GetEnvironmentVariable("PATH")!.Split(':').Any(path => File.Exists(Path.Combine(path, program)));

    public static Process Start(string program, string[] arguments, Dictionary<string, string>? environment = null)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        foreach (var (name, value) in environment ?? []) start.Environment[name] = value;
        return Process.Start(start)!;
    }

    public static (int Status, string Output) Run(string program, string[] arguments, Dictionary<string, string>? environment = null)
    {
        using var process = Start(program, arguments, environment);
        var errors = process.StandardError.ReadToEndAsync();
        var output = process.StandardOutput.ReadToEnd() + errors.Result;
        process.WaitForExit();
        return (process.ExitCode, output);
    }
}
