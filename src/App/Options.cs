using Base;

namespace App;

/// <summary>The parsed command line.</summary>
sealed class Options
{
    readonly List<string> arguments = [];
    readonly Dictionary<string, string> settings = [];

    static readonly string[] commands = ["serve", "check", "show", "help"];

    static readonly string[] flags = ["marks", "master", "realtime", "schema", "list", "verbose"];

    static readonly string[] valueOptions =
    [
        "address", "data", "do", "every", "frames", "language", "masters", "match", "picture", "pictures",
        "player", "port", "script", "seconds", "server", "size", "sound", "user", "with", "zoom",
    ];

    /// <summary>Options that do nothing without another option or a command, and what they need. One of several is enough.</summary>
    static readonly Dictionary<string, string[]> requirements = new()
    {
        ["sound"] = ["--script FILE", "--picture FILE"],
        ["pictures"] = ["--script FILE"], ["realtime"] = ["--script FILE"],
        ["seconds"] = ["--picture FILE"], ["frames"] = ["--picture FILE"], ["zoom"] = ["--picture FILE"], ["do"] = ["--picture FILE"],
        ["every"] = ["--frames NUMBER"],
        ["picture"] = ["show NAME"], ["match"] = ["show NAME"], ["with"] = ["show NAME"], ["player"] = ["show NAME"],
        ["language"] = ["show NAME"],
        ["list"] = ["check"], ["schema"] = ["check"],
    };

    /// <summary>The options of the command "serve". All others would do nothing there.</summary>
    static readonly string[] serveOptions = ["address", "data", "marks", "masters", "port", "verbose"];

    public Options(string[] args)
    {
        // These options work anywhere on the command line.
        if (args.Any(arg => arg is "--help" or "-h")) args = ["help"];
        for (var i = 0; i < args.Length; i++)
        {
            if (!args[i].StartsWith('-'))
            {
                arguments.Add(args[i]);
                continue;
            }
            var name = args[i].StartsWith("--", StringComparison.Ordinal) ? args[i][2..] : "";
            if (flags.Contains(name))
            {
                settings[name] = "";
                continue;
            }
            if (!valueOptions.Contains(name)) throw GetUnknownOption(args[i]);
            i++;
            settings[name] = i < args.Length ? args[i] : throw new OptionException($"--{name} needs a value.");
        }
        CheckCommand();
        foreach (var (name, needs) in requirements)
            if (Has(name) && !needs.Any(IsGiven))
                throw new OptionException($"--{name} needs {string.Join(" or ", needs.Select(Describe))}.");

        static string Describe(string need) => need.StartsWith('-') ? need : $"the command {need}";
    }

    static OptionException GetUnknownOption(string argument)
    {
        var name = argument.Split('=')[0];
        if (argument.Contains('=') && valueOptions.Contains(name.TrimStart('-')))
            return new($"Write a space after {name} instead of an equals sign: {name} {argument[(name.Length + 1)..]}");
        if (argument.Contains('=') && flags.Contains(name.TrimStart('-'))) return new($"{name} can't have a value.");
        // The option may be a command with dashes, such as --serve.
        string[] names = [.. commands, .. flags, .. valueOptions];
        var hint = Spelling.Hint(name.TrimStart('-'), names, word => commands.Contains(word) ? word : $"--{word}");
        return new($"There is no option {name}.{hint} {ListHint}");
    }

    /// <summary>Checks the command's name, and that nothing on the command line would be ignored.</summary>
    void CheckCommand()
    {
        if (Command != "" && !commands.Contains(Command))
            throw new OptionException($"There is no command {Command}.{Spelling.Hint(Command, commands)} {ListHint}");
        if (Command == "serve" && settings.Keys.FirstOrDefault(name => !serveOptions.Contains(name)) is { } other)
        {
            var hint = Spelling.Hint(other, serveOptions, word => $"--{word}");
            throw new OptionException($"serve has no option --{other}.{hint} {ListHint}");
        }
        var maxCount = Command == "show" ? 2 : 1;
        if (Command == "help" || arguments.Count <= maxCount) return;
        var extra = arguments[maxCount];
        throw new OptionException($"{Command} can't use \"{extra}\". If it belongs to the value before it, put both in quotes.");
    }

    static string ListHint => $"Run {ProgramName} help for a list.";

    /// <param name="need">An option or a command, followed by the kind of its value.</param>
    bool IsGiven(string need)
    {
        var name = need.Split(' ')[0];
        return name == Command || Has(name.TrimStart('-'));
    }

    /// <summary>The command that starts the game: the script in a checkout, or the program itself in a published folder.</summary>
    public static string ProgramName { get; } =
        File.Exists(Path.Combine(ContentFolder.Root, "play")) ? "./play" : Path.GetFileName(Environment.ProcessPath)!;

    /// <summary>The name of the command, which is the first argument, or "" to play the game.</summary>
    public string Command => arguments.Count > 0 ? arguments[0] : "";

    /// <summary>Whether a person plays the game. They may have started it from its icon and not see a console.</summary>
    public bool IsInteractive => Command == "" && !Has("script");

    public string GetArgument(int index, string description) =>
        arguments.Count > index ? arguments[index] : throw new OptionException($"{Command} needs {description}.");

    public string? this[string setting] => settings.GetValueOrDefault(setting);
    public bool Has(string setting) => settings.ContainsKey(setting);

    /// <summary>Returns the separate parts of an option's value, or none if the option isn't set.</summary>
    public string[] GetList(string setting, char separator) =>
        (this[setting] ?? "").Split(separator, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    public (int Width, int Height) Size
    {
        get
        {
            var text = this["size"] ?? "1280x720";
            int[] sides = [.. text.Split('x').Select(side => int.TryParse(side, out var length) ? length : 0)];
            if (sides is [>= 64 and <= 8192, >= 64 and <= 8192]) return (sides[0], sides[1]);
            throw new OptionException($"--size needs a width and height from 64 to 8192, such as 1280x720, not {text}.");
        }
    }

    public double GetNumber(string setting, double defaultValue, double min = 0, double max = 3600)
    {
        if (this[setting] is not { } text) return defaultValue;
        if (double.TryParse(text, out var number) && number >= min && number <= max) return number;
        throw new OptionException($"--{setting} needs a number from {min} to {max}, not {text}.");
    }
}

/// <summary>Thrown if the command line is invalid.</summary>
sealed class OptionException(string message) : Exception(message);
