using System.Reflection;
using System.Text.Json;

namespace Common;

/// <summary>
/// Loads the records of a catalogue and collects the problems of their files. An invalid file is skipped; the others still load. A record
/// can be based on another file: "From" names its path below the configuration folder.
/// </summary>
/// <param name="strict">Whether to report unknown keys, which the game itself ignores.</param>
/// <param name="usage">Tells which settings the program uses. If given, keys without effect are reported too.</param>
sealed class ConfigFiles(bool strict, IConfigUsage? usage = null)
{
    const string From = "From";
    const int MaxDepth = 8;

    readonly JsonRecordReader reader = new();
    readonly Dictionary<string, byte[]> cache = [];

    public List<ConfigProblem> Problems { get; } = [];

    /// <summary>The records loaded so far, with their files. Only filled if strict.</summary>
    public List<(string File, object Record)> Records { get; } = [];

    /// <summary>Runs a step that reads one or more files. Its exceptions are added to the problems instead of being thrown.</summary>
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

    /// <summary>Reads a record that must exist.</summary>
    public T Read<T>(string file, Type? type = null) where T : class =>
        Find<T>(file, type) ?? throw new ConfigException(file, 0, "The file is missing.");

    /// <summary>Reads a record, or returns null if the file doesn't exist.</summary>
    public T? Find<T>(string file, Type? type = null) where T : class
    {
        var record = (T?)Find(file, type ?? typeof(T), 0);
        if (strict && record != null) Records.Add((file, record));
        return record;
    }

    /// <summary>Reads the bytes of a file without its byte order mark.</summary>
    /// <param name="keep">Whether to cache the file, because other records are likely to need it too.</param>
    byte[]? ReadBytes(string file, bool keep)
    {
        if (cache.TryGetValue(file, out var text)) return text;
        text = Host.Current.Content.ReadBytes(Path.ChangeExtension(file, null));
        if (text is [0xEF, 0xBB, 0xBF, ..]) text = text[3..];
        if (keep && text != null) cache[file] = text;
        return text;
    }

    /// <summary>Reads the record that another one is based on. If strict, a failure is also reported for the file that needs it.</summary>
    object? ReadBaseRecord(string file, string baseFile, Type type, int depth)
    {
        try
        {
            return Find(Const.CONFIG_PATH + baseFile, type, depth + 1);
        }
        catch (ConfigException e) when (strict)
        {
            throw new ConfigException([.. e.Problems, new ConfigProblem(file, 0, $"There is no readable {baseFile}.")]);
        }
    }

    object? Find(string file, Type type, int depth)
    {
        if (ReadBytes(file, keep: depth > 0) is not { } text) return null;
        if (depth > MaxDepth) throw new ConfigException(file, 0, $"\"{From}\" leads back to this file.");
        try
        {
            object? baseRecord = null;
            if (text.AsSpan().IndexOf("\"From\""u8) >= 0 && JsonRecordReader.Find(text, From) is { } baseFile)
                baseRecord = ReadBaseRecord(file, baseFile, type, depth) ?? throw new ConfigException(file, 0, $"There is no {baseFile}.");
            return reader.Read(text, type, baseRecord, strict ? ReportUnknownKey : null, usage != null ? DescribeUnused : null)
                ?? throw new ConfigException(file, 1, "The file contains no record.");
        }
        catch (JsonException e)
        {
            var message = e.Message.Split(" LineNumber:")[0];
            throw new ConfigException(file, (int)(e.LineNumber ?? 0) + 1, message);
        }

        string? DescribeUnused(MemberInfo member) => usage.IsRead(member) || JsonMembers.IsDiscriminator(member)
            ? null
            : $"{member.Name} has no effect in this game: leave it out.";

        void ReportUnknownKey(int line, string key, string message)
        {
            if (key != From) Problems.Add(new ConfigProblem(file, line, message));
        }
    }
}
