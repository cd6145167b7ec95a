using App;
using Base;
using Engine;

const string help = """
    ./play                             the game
    ./play --server HOST:PORT          the game with another server
    ./play --data DIR                  another folder for accounts and preferences
    ./play --user NAME                 somebody else than this machine's user, for a second window
    ./play --master                    the player is a game master on the game's own server
    ./play --marks                     shows what players don't see: what maps mean, and what each toy is up to
    ./play --verbose                   tells on the console what goes on
    ./play serve                       the practice server alone  [--address 0.0.0.0: for other machines too] [--port N] [--data DIR]
        --masters anna,ben             these players, by the names of --user, are game masters
        --marks                        who see with --marks what each toy is up to
    ./play check                       looks for mistakes in templates, tables, maps and resources
    ./play check --list                lists all entity classes, skills and modes too
    ./play check --schema              writes an XML schema of the templates, for text editors
    ./play show NAME --picture FILE    draws a scene, sample match, window, effect or any other template; tells which texts don't fit
        --seconds 2                    how long it has run by then
        --frames 9 --every 0.1         several moments of a motion on one sheet
        --zoom 2                       only the middle, closer
        --do "click Friends; wait 1"   does what a person would, before the picture
        --match pier                   in that sample match; content/Samples/README.md tells how to write one
        --with "Weapon=301,302;Press=Attack"   another weapon, class, deed or status for the first toy, a row for each
        --player new                   another sample player, or none
        --language en_US,zh_CN         one picture for each language
        --marks                        with what players don't see
        --size 1280x720
    ./play show Weapon/ --picture FILE    draws all that a folder holds on one sheet, with the same options; Weapon/1* what begins so
    ./play show all --picture DIR      draws everything, and names what fails or shows a single colour
    ./play show SunnySquare            lays a map on the drawing board; each change of its grid is printed
    ./play show NAME                   shows it in a window to try it  [--script FILE --pictures DIR: plays a script there]
    ./play --script FILE --pictures DIR    plays a script of a person's actions  [--realtime]
        --sound FILE.wav               what one hears, for pictures and scripts on their own clock
    """;

WindowsPlatform.PrepareConsole(isNeeded: args.Length > 0);
Options? options = null;
try
{
    options = new Options(args);
    // Fails with an explanation if the program was moved out of its folder, whatever the command.
    _ = ContentFolder.Path;
    using var recorder = options["sound"] is { } file ? new WavRecorder(file) : null;
    if (options.Has("verbose")) Log.Console.MinLevel = LogLevel.Info;
    return options.Command switch
    {
        "" => GameCommand.Run(options),
        "serve" => ServeCommand.Run(options),
        "check" => CheckCommand.Run(options),
        "show" => ShowCommand.Run(options),
        "help" => Print(InsertProgramName(help)),
        var command => throw new OptionException($"There is no command {command}. {Options.ProgramName} help lists them."),
    };
}
catch (OptionException error)
{
    Console.Error.WriteLine(error.Message);
    return 2;
}
catch (Exception error) when (error
    is IOException or InvalidDataException or UnauthorizedAccessException or WindowException or StartException)
{
    // A given file or folder can't be used, another server uses the data, or the computer lacks something that the game needs.
    Console.Error.WriteLine(error.Message);
    if (options is { IsInteractive: true }) MessageBox.Show("Tumblix", error.Message);
    return 1;
}

// Inserts the program's name and keeps the columns aligned.
static string InsertProgramName(string help)
{
    const string placeholder = "./play";
    var extraWidth = Math.Max(0, Options.ProgramName.Length - placeholder.Length);
    return help.Replace("\n    ", "\n    " + new string(' ', extraWidth)).Replace(placeholder, Options.ProgramName);
}

static int Print(string text)
{
    Console.WriteLine(text);
    return 0;
}
