using System.Reflection;
using System.Text.Json;

namespace Common;

/// <summary>
/// Reads the records of a catalogue and keeps what is wrong with their files: a bad file is left out, the others load.
/// A record may begin with what another file says ("From": its path below the configuration folder).
/// </summary>
/// <param name="strict">Whether keys that no record has are problems, too. The game passes over them.</param>
/// <param name="uses">What the program makes of them: keys that do nothing are problems, too.</param>
sealed class ConfigFiles(bool strict, IConfigUsage? uses = null)
{
    const string From = "From";
    const int MaxDepth = 8;

    readonly JsonRecordReader reader = new();
    readonly Dictionary<string, byte[]> cache = [];

    public List<ConfigProblem> Problems { get; } = [];

    /// <summary>The records that were read, with their files; kept only by a strict reader.</summary>
    public List<(string File, object Record)> Records { get; } = [];

    /// <summary>Takes a step that reads one file or more; what it finds wrong becomes problems, not an exception.</summary>
    public void CatchProblems(string file, Action step)
    {
        try
        {
            step();
        }
        catch (ConfigException e)
        {
            Problems.AddRange(e.Problems);
        }
        catch (Exception e)
        {
            Problems.Add(new ConfigProblem(file, 0, e.Message));
        }
    }

    /// <summary>A record that must exist.</summary>
    public T Read<T>(string file, Type? type = null) where T : class =>
        Find<T>(file, type) ?? throw new ConfigException(file, 0, "The file is missing.");

    /// <summary>A record that may be absent.</summary>
    public T? Find<T>(string file, Type? type = null) where T : class
    {
        var record = (T?)Find(file, type ?? typeof(T), 0);
        if (strict && record != null) Records.Add((file, record));
        return record;
    }

    /// <summary>The bytes of a file, without the mark that some editors put before them.</summary>
    /// <param name="keep">Whether other records are likely to ask for it, too.</param>
    byte[]? ReadBytes(string file, bool keep)
    {
        if (cache.TryGetValue(file, out var text)) return text;
        text = Host.Current.Content.ReadBytes(Path.ChangeExtension(file, null));
        if (text is [0xEF, 0xBB, 0xBF, ..]) text = text[3..];
        if (keep && text != null) cache[file] = text;
        return text;
    }

    /// <summary>What a record begins with. Whoever looks for mistakes learns of all that can't be read without it.</summary>
    object? Start(string file, string other, Type type, int depth)
    {
        try
        {
            return Find(Const.CONFIG_PATH + other, type, depth + 1);
        }
        catch (ConfigException e) when (strict)
        {
            throw new ConfigException([.. e.Problems, new ConfigProblem(file, 0, $"There is no {other} that can be read.")]);
        }
    }

    object? Find(string file, Type type, int depth)
    {
        if (ReadBytes(file, keep: depth > 0) is not { } text) return null;
        if (depth > MaxDepth) throw new ConfigException(file, 0, $"\"{From}\" leads round in a circle.");
        try
        {
            object? start = null;
            if (text.AsSpan().IndexOf("\"From\""u8) >= 0 && JsonRecordReader.Find(text, From) is { } other)
                start = Start(file, other, type, depth) ?? throw new ConfigException(file, 0, $"There is no {other}.");
            return reader.Read(text, type, start, strict ? ReportUnknownKey : null, uses != null ? DescribeUnused : null)
                ?? throw new ConfigException(file, 1, "The file holds no record.");
        }
        catch (JsonException e)
        {
            var message = e.Message.Split(" LineNumber:")[0];
            throw new ConfigException(file, (int)(e.LineNumber ?? 0) + 1, message);
        }

        string? DescribeUnused(MemberInfo member) => uses.IsRead(member) || JsonMembers.IsDiscriminator(member)
            ? null
            : $"{member.Name} does nothing in this game: leave it out.";

        void ReportUnknownKey(int line, string key, string message)
        {
            if (key != From) Problems.Add(new ConfigProblem(file, line, message));
        }
    }
}
