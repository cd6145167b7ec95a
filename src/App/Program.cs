/*
 * Runs the command named on the command line and turns the outcome into the process's exit code.
 * Parsing comes first, then the checks of the content folder and of OpenSSL, and only then the
 * command, whose own result becomes the exit code. An invalid command line ends with 2 and an
 * expected failure with 1, both with a plain message on the error stream. Other exceptions aren't
 * caught here, so they end the process with a stack trace.
 */
using System.Runtime.InteropServices;
using App;
using Base;
using Common;
using Engine;

// InsertProgramName relies on this layout. The closing quotes set the margin, so lines with a
// command start at column 0 and lines with an option of that command start with four spaces.
const string help = """
    ./play                             starts the game
    ./play --server HOST:PORT          plays on another server
    ./play --data DIR                  keeps all data in another folder
    ./play --user NAME                 plays under another name, for example in a second window
    ./play --master                    makes you a game master on the game's own server
    ./play --marks                     shows what the symbols of the map mean, and what each toy is doing
    ./play --verbose                   prints more log messages to the console
    ./play serve                       runs only the server  [--address 0.0.0.0: also for other machines] [--port N] [--data DIR]
        --masters anna,ben             makes these players game masters, by their --user names
        --marks                        shows game masters what each toy is doing
    ./play check                       finds mistakes in templates, tables, maps and texts
    ./play check --list                also lists all entity classes, skills and modes
    ./play check --schema              writes an XML schema of the templates, for text editors
    ./play show NAME --picture FILE    saves a screenshot of a scene, match, window, effect or other template; lists texts that don't fit
        --seconds 2                    waits this long before the screenshot
        --frames 9 --every 0.1         takes several screenshots at this interval, and puts them on one sheet
        --zoom 2                       enlarges the middle
        --do "click Friends; wait 1"   plays steps of a script before the screenshot
        --match pier                   shows it in this sample match; content/Samples/README.md explains how to write one
        --with "Weapon=301,302;Press=Attack"   changes the first toy's weapon, class, action or status; takes a screenshot for each value
        --player new                   uses another sample player (new), or no player (none)
        --language en_US,zh_CN         takes a screenshot in each language
        --marks                        shows what the symbols of the map mean, and what each toy is doing
        --size 1280x720                sets the size of each screenshot
    ./play show Weapon/ --picture FILE    shows a whole folder on one sheet, with the same options; Weapon/1*: only names that begin with 1
    ./play show all --picture DIR      saves screenshots of everything, and lists errors, empty screenshots and texts that don't fit
    ./play show SunnySquare            opens a map in the map editor, and prints the new grid after each change
    ./play show NAME                   opens it in a window to try it out  [--script FILE --pictures DIR: plays a script there]
    ./play --script FILE --pictures DIR    plays a script of a player's actions, and saves its screenshots  [--realtime]
        --sound FILE.wav               records the sound, for screenshots and for scripts without --realtime
    """;

// This has to come before parsing, because even a parsing error writes to the console. Any
// argument counts as a sign that somebody wants to read the output.
WindowsPlatform.PrepareConsole(isNeeded: args.Length > 0);
// Declared outside the try block so that the handlers can read it. It is still null there if
// parsing failed.
Options? options = null;
try
{
    options = new Options(args);
    // Every command needs the content folder. This fails with an explanation if the program was moved out of its folder.
    _ = ContentFolder.Path;
    // Help is exempt, so it can be read before the library is installed. The exception goes to the
    // handler below, which prints its message and returns 1.
    if (options.Command != "help" && !IsOpenSslInstalled())
        throw new IOException("Tumblix needs OpenSSL. On Debian and Ubuntu, install it with: sudo apt-get install openssl");
    // Disposed only after the command has returned or thrown, so it covers the whole run. Without
    // --sound it is null, and nothing is disposed.
    using var recorder = options["sound"] is { } file ? new WavRecorder(file) : null;
    if (options.Has("verbose")) Log.Console.MinLevel = LogLevel.Info;
    // Options has already rejected unknown commands, so only "help" reaches the last case.
    return options.Command switch
    {
        "" => GameCommand.Run(options),
        "serve" => ServeCommand.Run(options),
        "check" => CheckCommand.Run(options),
        "show" => ShowCommand.Run(options),
        _ => Print(InsertProgramName(help)),
    };
}
catch (OptionException error)
{
    // Commands can end up here too, because Options checks some values only when they are read.
    // For example, "--size 10x10" passes the constructor but throws once Size is used.
    Console.Error.WriteLine(error.Message);
    return 2;
}
catch (Exception thrown) when (GetCause(thrown) is var error && error
    is IOException or InvalidDataException or ConfigException or UnauthorizedAccessException or WindowException or StartException)
{
    // These errors are expected, for example if a folder is read-only or another server uses the data, so the message is enough.
    Console.Error.WriteLine(error.Message);
    // A game started from its icon may have no console, so the player would miss the message
    // above. Other commands and scripts get no message box.
    if (options is { IsInteractive: true }) MessageBox.Show("Tumblix", error.Message);
    return 1;
}

// Tables are often read when a class is first used. A mistake in them then appears as the failure of that class.
static Exception GetCause(Exception error) => error is TypeInitializationException { InnerException: { } cause } ? GetCause(cause) : error;

// Without OpenSSL, .NET on Linux ends the process when the first password is encrypted, which may be days after the start of a server.
static bool IsOpenSslInstalled() =>
    !OperatingSystem.IsLinux()
    || new[] { "libssl.so.3", "libssl.so.4", "libssl.so.1.1", "libssl.so" }.Any(name => NativeLibrary.TryLoad(name, out _));

// Inserts the program's name and keeps the columns aligned.
static string InsertProgramName(string help)
{
    // Must match the spelling in the help text, or nothing is replaced.
    const string placeholder = "./play";
    // A name of 8 characters is 2 longer than the placeholder, so 2 is the extra width. A shorter
    // name gives 0, because a negative count would make the string constructor throw.
    var extraWidth = Math.Max(0, Options.ProgramName.Length - placeholder.Length);
    // Only option lines match the line break with four spaces. Command lines are pushed right by
    // the longer name itself, so both kinds move by the same width.
    return help.Replace("\n    ", "\n    " + new string(' ', extraWidth)).Replace(placeholder, Options.ProgramName);
}

// Returns the exit code for success, so that it fits as a case of the command switch.
static int Print(string text)
{
    Console.WriteLine(text);
    return 0;
}
