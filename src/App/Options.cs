using Base;

namespace App;

/// <summary>What the command line asks for.</summary>
sealed class Options
{
    readonly List<string> arguments = [];
    readonly Dictionary<string, string> settings = [];

    static readonly string[] flags = ["marks", "master", "realtime", "schema", "list", "verbose"];

    static readonly string[] valueOptions =
    [
        "address", "data", "do", "every", "frames", "language", "masters", "match", "picture", "pictures",
        "player", "port", "script", "seconds", "server", "size", "sound", "user", "with", "zoom",
    ];

    public Options(string[] args)
    {
        // Whoever asks in the usual way is told, too, wherever he asks.
        if (args.Any(word => word is "--help" or "-h")) args = ["help"];
        for (var i = 0; i < args.Length; i++)
        {
            if (!args[i].StartsWith("--", StringComparison.Ordinal))
            {
                arguments.Add(args[i]);
                continue;
            }
            var name = args[i][2..];
            if (flags.Contains(name))
            {
                settings[name] = "";
                continue;
            }
            if (!valueOptions.Contains(name))
            {
                var hint = Spelling.Hint(name, flags.Concat(valueOptions));
                throw new OptionException($"There is no option --{name}.{hint} {ProgramName} help lists them.");
            }
            // Its value is the next word.
            i++;
            settings[name] = i < args.Length ? args[i] : throw new OptionException($"--{name} needs a value.");
        }
    }

    /// <summary>
    /// What one types to start the game: the script of a checkout, or the program itself in a folder that was given away.
    /// </summary>
    public static string ProgramName { get; } =
        File.Exists(Path.Combine(ContentFolder.Root, "play")) ? "./play" : Path.GetFileName(Environment.ProcessPath)!;

    /// <summary>The first word, which names the command; "" for the game itself.</summary>
    public string Command => arguments.Count > 0 ? arguments[0] : "";

    /// <summary>Whether a person plays, who may have clicked on the game's icon and sees no console.</summary>
    public bool IsInteractive => Command == "" && !Has("script");

    public string GetArgument(int number, string what) =>
        arguments.Count > number ? arguments[number] : throw new OptionException($"{Command} needs {what}.");

    public string? this[string setting] => settings.GetValueOrDefault(setting);
    public bool Has(string setting) => settings.ContainsKey(setting);

    /// <summary>The parts of a value; none without it.</summary>
    public string[] GetList(string setting, char separator) =>
        (this[setting] ?? "").Split(separator, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    public (int Width, int Height) Size
    {
        get
        {
            var written = this["size"] ?? "1280x720";
            int[] sides = [.. written.Split('x').Select(side => int.TryParse(side, out var length) ? length : 0)];
            if (sides is [>= 64 and <= 8192, >= 64 and <= 8192]) return (sides[0], sides[1]);
            throw new OptionException($"--size is written as 1280x720, not {written}.");
        }
    }

    public double GetNumber(string setting, double otherwise, double least = 0, double most = 3600)
    {
        if (this[setting] is not { } text) return otherwise;
        if (double.TryParse(text, out var number) && number >= least && number <= most) return number;
        throw new OptionException($"--{setting} needs a number from {least} to {most}, not {text}.");
    }
}

/// <summary>The command line can't be understood.</summary>
sealed class OptionException(string message) : Exception(message);
