namespace Base;

/// <summary>The severity of a log message. A notice is worth reading although nothing is wrong.</summary>
public enum LogLevel { Info, Notice, Warning, Error }

/// <summary>The program's log. Thread-safe.</summary>
public sealed class Log
{
    readonly Lock writeLock = new();
    readonly TextWriter? output;
    readonly TimeProvider? clock;

    /// <param name="output">Receives a line for each message; null for a log that only raises <see cref="MessageLogged"/>.</param>
    /// <param name="clock">Adds the local time to each line, for programs that run for months; null for lines without time.</param>
    public Log(TextWriter? output, TimeProvider? clock = null) => (this.output, this.clock) = (output, clock);

    /// <summary>The log on the standard error stream, which shows only notices, warnings and errors.</summary>
    public static Log Console { get; } = new(System.Console.Error) { MinLevel = LogLevel.Notice };

    /// <summary>Messages below this level aren't written, but still raise <see cref="MessageLogged"/>.</summary>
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
            var severity = level <= LogLevel.Notice ? "" : $"{level}: ";
            Write(output, time + severity + message);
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
            // The terminal was closed, or the disk is full. The game continues without its log.
        }
    }
}
