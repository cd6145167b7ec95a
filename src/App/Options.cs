using Base;

namespace App;

/// <summary>What the command line asks for.</summary>
sealed class Options
{
    readonly List<string> words = [];
    readonly Dictionary<string, string> settings = [];

    static readonly string[] flags = ["marks", "master", "realtime", "schema", "list", "verbose"];

    static readonly string[] valued =
        ["address", "data", "do", "every", "frames", "language", "masters", "match", "picture", "pictures", "player", "port", "script", "seconds", "server", "size", "sound", "user", "with", "zoom"];

    public Options(string[] args)
    {
        for (var i = 0; i < args.Length; i++)
        {
            if (!args[i].StartsWith("--", StringComparison.Ordinal))
            {
                words.Add(args[i]);
                continue;
            }
            var name = args[i][2..];
            if (flags.Contains(name)) settings[name] = "";
            else if (!valued.Contains(name)) throw new OptionException($"There is no option --{name}.{Spelling.Hint(name, flags.Concat(valued))} {Program} help lists them.");
            else if (i + 1 < args.Length) settings[name] = args[++i];
            else throw new OptionException($"--{name} needs a value.");
        }
    }

    /// <summary>What one types to start the game: the script of a checkout, or the program itself in a folder that was given away.</summary>
    public static string Program { get; } = File.Exists(Path.Combine(ContentFolder.Root, "play")) ? "./play" : Path.GetFileName(Environment.ProcessPath)!;

    /// <summary>The first word, which names the command; "" for the game itself.</summary>
    public string Command => words.Count > 0 ? words[0] : "";

    /// <summary>Whether a person plays, who may have clicked on the game's icon and sees no console.</summary>
    public bool IsPlayed => Command == "" && !Has("script");

    public string Word(int number, string what) => words.Count > number ? words[number] : throw new OptionException($"{Command} needs {what}.");

    public string? this[string setting] => settings.GetValueOrDefault(setting);
    public bool Has(string setting) => settings.ContainsKey(setting);

    public (int Width, int Height) Size
    {
        get
        {
            var parts = (this["size"] ?? "1280x720").Split('x');
            return parts.Length == 2 && int.TryParse(parts[0], out var width) && int.TryParse(parts[1], out var height) && width is >= 64 and <= 8192 && height is >= 64 and <= 8192
                ? (width, height) : throw new OptionException($"--size is written as 1280x720, not {this["size"]}.");
        }
    }

    public double Number(string setting, double otherwise, double least = 0, double most = 3600) =>
        this[setting] is not { } text ? otherwise
        : double.TryParse(text, out var number) && number >= least && number <= most ? number
        : throw new OptionException($"--{setting} needs a number from {least} to {most}, not {text}.");
}

/// <summary>The command line can't be understood.</summary>
sealed class OptionException(string message) : Exception(message);
