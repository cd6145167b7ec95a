namespace Base;

/// <summary>A notice is something that somebody should know of though nothing is wrong.</summary>
public enum LogLevel { Info, Notice, Warning, Error }

/// <summary>Where the program tells what happens. Safe on every thread.</summary>
public sealed class Log
{
    readonly Lock writeLock = new();
    readonly TextWriter? output;
    readonly TimeProvider? clock;

    /// <param name="output">Gets a line for each message; none for a log that only raises <see cref="MessageLogged"/>.</param>
    /// <param name="clock">Tells the time before each line, for a program that runs for months.</param>
    public Log(TextWriter? output, TimeProvider? clock = null) => (this.output, this.clock) = (output, clock);

    /// <summary>Writes to the standard error output, and only what somebody should know of.</summary>
    public static Log Console { get; } = new(System.Console.Error) { MinLevel = LogLevel.Notice };

    /// <summary>What is less than this isn't written.</summary>
    public LogLevel MinLevel { get; set; }

    /// <summary>Raised for each message, on the thread that logs.</summary>
    public event Action<LogLevel, string>? MessageLogged;

    public void Info(string message) => Write(LogLevel.Info, message);
    public void Notice(string message) => Write(LogLevel.Notice, message);
    public void Warning(string message) => Write(LogLevel.Warning, message);
    public void Error(string message) => Write(LogLevel.Error, message);

    void Write(LogLevel level, string message)
    {
        if (output != null && level >= MinLevel)
        {
            var time = clock == null ? "" : $"{clock.GetLocalNow():yyyy-MM-dd HH:mm:ss} ";
            var weight = level <= LogLevel.Notice ? "" : $"{level}: ";
            Write(output, time + weight + message);
        }
        MessageLogged?.Invoke(level, message);
    }

    void Write(TextWriter output, string line)
    {
        try
        {
            lock (writeLock) output.WriteLine(line);
        }
        catch (IOException)
        {
            // The terminal has been closed, or the disk is full. The game goes on without its log.
        }
    }
}
