using System.Text.Json;

namespace Common;

/// <summary>
/// Reads the records of a catalogue and keeps what is wrong with their files: a bad file is left out, the others load.
/// </summary>
/// <param name="strict">Whether keys that no record has are problems, too. The game passes over them.</param>
sealed class ConfigFiles(bool strict)
{
    readonly JsonRecordReader reader = new();

    public List<ConfigProblem> Problems { get; } = [];

    /// <summary>Takes a step that reads one file or more; what it finds wrong becomes problems, not an exception.</summary>
    public void Guard(string file, Action step)
    {
        try
        {
            step();
        }
        catch (ConfigException e)
        {
            Problems.AddRange(e.Problems);
        }
        catch (InvalidDataException e)
        {
            Problems.Add(new ConfigProblem(file, 0, e.Message));
        }
    }

    /// <summary>A record that must exist.</summary>
    public T Read<T>(string file, Type type) where T : class =>
        Find<T>(file, type) ?? throw new ConfigException(file, 0, "The file is missing.");

    /// <summary>A record that may be absent.</summary>
    public T? Find<T>(string file, Type type) where T : class
    {
        if (ResouceUtils.LoadText(file) is not { } text) return null;
        try
        {
            return (T?)reader.Read(text, type, strict ? (line, message) => Problems.Add(new ConfigProblem(file, line, message)) : null)
                ?? throw new ConfigException(file, 1, "The file holds no record.");
        }
        catch (JsonException e)
        {
            var message = e.Message.Split(" LineNumber:")[0];
            throw new ConfigException(file, (int)(e.LineNumber ?? 0) + 1, message);
        }
    }
}
