/*
 * Collects the combinations of shader source and features, and has each one compiled twice. The
 * driver of a hidden window compiles it first; then Write stores its vertex and fragment shader in
 * a temporary folder and checks their smoothstep calls. Finally glslangValidator compiles the
 * stored files in a single run, so Write has to come before RunReferenceCompiler. The test passes
 * if no messages remain, and Dispose deletes the folder.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;
using Engine;

namespace EngineTests.Drawing;

/// <summary>
/// Checks every program that the renderer may request. Mesa, which draws in the tests, accepts some mistakes that
/// the drivers of graphics cards reject, so the reference compiler has to accept the shaders as well.
/// </summary>
public sealed partial class ShaderTests : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory();
    readonly List<string> files = [];

    public void Dispose() => folder.Delete(true);

    /// <summary>
    /// An explicit test runs only when it is asked for.
    /// </summary>
    [Fact(Explicit = true)]
    public void Every_program_is_valid_for_all_drivers()
    {
        using (var window = new GameWindow("test", hidden: true))
            foreach (var (source, features) in GetPrograms().Distinct())
            {
                RenderLoop.ActiveRenderer!.Device.Precompile(source, features);
                var (vertex, fragment) = GraphicsDevice.ReadProgram(source, features);
                // The compiler tells the stage from the extension, .vert or .frag.
                Write($"{source} ({features}).vert", vertex);
                Write($"{source} ({features}).frag", fragment);
            }
        Assert.Equal("", RunReferenceCompiler());
    }

    void Write(string name, string shader)
    {
        File.WriteAllText(Path.Combine(folder.FullName, name), shader);
        files.Add(name);
        // Some drivers return 0 if the edges aren't in ascending order.
        foreach (Match call in SmoothstepWithNumbers().Matches(shader))
            Assert.True(GetNumber(call, 1) < GetNumber(call, 2), $"{name}: {call.Value}");

        static float GetNumber(Match match, int group) => float.Parse(match.Groups[group].ValueSpan, CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Finds only calls whose first two arguments are plain numbers: smoothstep(0.2, 0.8, x)
    /// passes, smoothstep(0.8, 0.2, x) fails, and edges in variables aren't checked.
    /// </summary>
    [GeneratedRegex(@"smoothstep\((-?[\d.]+), (-?[\d.]+),")]
    private static partial Regex SmoothstepWithNumbers();

    /// <summary>Compiles all files, and returns the compiler's messages.</summary>
    string RunReferenceCompiler()
    {
        // The names are relative to the working folder, so the compiler prints them just as they
        // stand in the list and they can be removed from its output.
        var start = new ProcessStartInfo("glslangValidator", files) { WorkingDirectory = folder.FullName, RedirectStandardOutput = true };
        try
        {
            // Except also merges equal lines, so a message that is printed repeatedly appears
            // once.
            using var compiler = Process.Start(start)!;
            // The names of the files are printed as well.
            return string.Join('\n', compiler.StandardOutput.ReadToEnd().Split('\n').Except(files)).Trim();
        }
        catch (Win32Exception)
        {
            Assert.Skip("The reference compiler, glslangValidator, isn't installed.");
            // Skip already ends the test with an exception; this line satisfies the compiler,
            // which wants a result or a throw here.
            throw;
        }
    }

    /// <summary>
    /// Has to be kept in step with what the renderer requests, because a combination that isn't
    /// listed here isn't checked. A flat shader yields 3 * 2 = 6 programs. Any other yields 2 * (1
    /// + 2 * 3 * 3) = 38, or 62 with bright variants.
    /// </summary>
    static IEnumerable<(string Source, ShaderFeatures Features)> GetPrograms()
    {
        yield return ("blob", 0);
        yield return ("blob LAMP", 0);
        yield return ("vignette", 0);
        foreach (var shader in Shaders.Names.Select(name => Shaders.Find(name)!))
        {
            if (shader.Stage == DrawStage.Flat)
            {
                foreach (var surface in (ShaderFeatures[])[0, ShaderFeatures.Letters, ShaderFeatures.Blank])
                    foreach (var mask in (ShaderFeatures[])[0, ShaderFeatures.Masked])
                        yield return (shader.Program, surface | mask);
                continue;
            }
            foreach (var mesh in (ShaderFeatures[])[0, ShaderFeatures.Skin])
            {
                // Shadows use this program whatever the shader is, so only the kind of mesh
                // matters.
                yield return ("model", mesh | ShaderFeatures.Shadow);
                foreach (var texture in (ShaderFeatures[])[0, ShaderFeatures.Textured])
                    foreach (var detail in (ShaderFeatures[])[ShaderFeatures.Simple, 0, ShaderFeatures.Fine])
                    {
                        var features = mesh | texture | detail;
                        yield return (shader.Program, features | ShaderFeatures.Outline);
                        yield return (shader.Program, features);
                        yield return (shader.Program, features | ShaderFeatures.Lamps);
                        if (!shader.HasBrightVariant) continue;
                        yield return (shader.Program, features | ShaderFeatures.Bright);
                        yield return (shader.Program, features | ShaderFeatures.Bright | ShaderFeatures.Lamps);
                    }
            }
        }
    }
}
