using Base;
using Engine;

namespace TourTests;

/// <summary>
/// Makes the release for Windows and runs it under Wine. Its screenshot stays in out/pictures/windows, next to the one from Linux.
/// </summary>
public sealed class WindowsTests : IDisposable
{
    static readonly string pictures = Path.Combine(ContentFolder.Root, "out", "pictures", "windows");

    readonly string folder = Directory.CreateTempSubdirectory("tumblix").FullName;

    /// <summary>Players may unpack the game anywhere, so this path has spaces and an apostrophe.</summary>
    string Unpacked => Path.Combine(folder, "A player's folder");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact(Explicit = true)]
    public void The_Windows_release_starts_and_draws_the_same_as_on_Linux()
    {
        Publish();
        var canStart = Programs.IsInstalled("wine") && Programs.IsInstalled("Xvfb");
        Assert.SkipUnless(canStart, "The Windows version was built, but starting it needs wine and Xvfb.");
        // With -noreset, the X server doesn't restart between two programs. The second one may not be able to connect while it does.
        using var screen = Programs.Start("Xvfb", ["-noreset", "-displayfd", "1", "-nolisten", "tcp"]);
        var environment = new Dictionary<string, string>
        {
            ["DISPLAY"] = ":" + screen.StandardOutput.ReadLine(),
            ["WINEPREFIX"] = Path.Combine(folder, "wine"),
            ["WINEDEBUG"] = "-all",
            // A crash ends the process instead of waiting for a debugger.
            ["WINEDLLOVERRIDES"] = "winedbg.exe=d",
            // Wine crashes on the runtime's protection of its code (W^X).
            ["DOTNET_EnableWriteXorExecute"] = "0",
        };
        try
        {
            Assert.Contains("Tumblix.exe serve", Start("help"));
            Assert.Contains(" 0 problems", Start("check"));
            Directory.CreateDirectory(pictures);
            var there = Path.Combine(pictures, "LoginPanel.png");
            var here = Path.Combine(pictures, "LoginPanel-linux.png");
            Start("show", "LoginPanel", "--picture", "Z:" + there);
            Programs.Run(Programs.Game, ["show", "LoginPanel", "--picture", here]);
            Assert.InRange(Difference(there, here), 0, 0.01);
        }
        finally
        {
            Programs.Run("wineserver", ["-k"], environment);
            screen.Kill();
        }

        string Start(params string[] arguments)
        {
            var (status, output) = Programs.Run(
                "timeout", ["300", "wine", Path.Combine(Unpacked, "Tumblix.exe"), .. arguments], environment);
            Assert.True(status == 0, output);
            return output;
        }
    }

    void Publish()
    {
        var app = Path.Combine(ContentFolder.Root, "src", "App");
        var published = Path.Combine(folder, "Tumblix");
        string[] release = ["-c", "Release", "-r", "win-x64", "--self-contained", "-o", published];
        var (status, output) = Programs.Run("dotnet", ["publish", app, .. release, "-v", "quiet", "-nodeReuse:false"]);
        Assert.SkipWhen(output.Contains("error NU1"), "The Windows runtime can't be downloaded here.");
        Assert.True(status == 0, output);
        var licences = Directory.GetFiles(Path.Combine(published, "licences")).Select(Path.GetFileName);
        Assert.Equal(["dotnet-others.txt", "dotnet.txt", "libraries.txt"], licences.Order());
        Directory.Move(published, Unpacked);
    }

    /// <summary>The fraction of pixels that differ visibly between two images.</summary>
    static double Difference(string one, string other)
    {
        var a = Texture.Decode(File.ReadAllBytes(one), one);
        var b = Texture.Decode(File.ReadAllBytes(other), other);
        Assert.Equal((a.Width, a.Height), (b.Width, b.Height));
        var different = 0;
        for (var i = 0; i < a.Pixels.Length; i++)
            if (ColourDistance(a.Pixels[i], b.Pixels[i]) > 24) different++;
        return (double)different / a.Pixels.Length;
    }

    static int ColourDistance(Pixel a, Pixel b) => Math.Abs(a.R - b.R) + Math.Abs(a.G - b.G) + Math.Abs(a.B - b.B);
}
