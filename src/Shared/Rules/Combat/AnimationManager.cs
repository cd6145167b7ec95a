using System.Globalization;
using System.Numerics;
using Base;

namespace Common;

/// <summary>The recorded movements, each in its own text file with one line per frame.</summary>
public sealed class AnimationManager : ConfigManager
{
    internal const string Folder = Const.CONFIG_PATH + "Animation/";
    const string ListFile = Folder + "animation_list.txt";

    readonly Dictionary<string, AnimationData> tracks = [];

    public static AnimationManager Instance { get; } = new();

    protected override void Load() => ConfigException.Collect(
        ResouceUtils.LoadLines(ListFile), file => tracks[Path.ChangeExtension(file, null)] = LoadAnimData(Folder + file));

    /// <summary>Returns the movement in the file with this name (without extension), or null if there is no valid file.</summary>
    public AnimationData? GetAnimationData(string name) => tracks.GetValueOrDefault(name);

    /// <summary>Reads a movement. Each line has the nine numbers of a frame: position, Euler angles and scale.</summary>
    /// <exception cref="ConfigException">The file is missing, or one of its lines is invalid.</exception>
    public static AnimationData LoadAnimData(string path)
    {
        var text = ResouceUtils.LoadText(path)?.TrimEnd('\n', '\r');
        if (string.IsNullOrEmpty(text)) throw new ConfigException(path, 0, "The file is missing or empty.");
        var lines = text.Split('\n');
        var positions = new Vector3[lines.Length];
        var rotations = new Quaternion[lines.Length];
        var scales = new Vector3[lines.Length];
        Span<float> numbers = stackalloc float[9];
        for (var i = 0; i < lines.Length; i++)
        {
            var fields = lines[i].Split(',');
            for (var j = 0; j < numbers.Length; j++)
                if (j >= fields.Length || !float.TryParse(fields[j], CultureInfo.InvariantCulture, out numbers[j]))
                    throw new ConfigException(path, i + 1, "A frame needs nine numbers: position, angles and scale.");
            positions[i] = new Vector3(numbers);
            rotations[i] = Space.Rotation(new Vector3(numbers[3..]));
            scales[i] = new Vector3(numbers[6..]);
        }
        return new AnimationData(positions, rotations, scales);
    }
}
