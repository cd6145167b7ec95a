using System.Text.Json;
using System.Text.Json.Nodes;

namespace Engine;

/// <summary>
/// The user's preferences: numbers and strings by name, saved in a file. Without a file, they are lost when the program ends.
/// </summary>
public sealed class Preferences
{
    static readonly JsonSerializerOptions writeOptions = new() { WriteIndented = true };

    /// <summary>Makes duplicate names an error when the file is read. Otherwise the first access to a value would throw.</summary>
    static readonly JsonDocumentOptions readOptions = new() { AllowDuplicateProperties = false };

    readonly string? file;
    readonly JsonObject values = [];

    /// <param name="initialFile">Contains the initial values if the file doesn't exist yet.</param>
    public Preferences(string? file = null, string? initialFile = null)
    {
        this.file = file;
        var source = File.Exists(file) ? file : initialFile;
        if (!File.Exists(source)) return;
        try
        {
            values = JsonNode.Parse(File.ReadAllText(source), documentOptions: readOptions) as JsonObject ?? values;
        }
        catch (JsonException error)
        {
            Loop.Log.Error($"The preferences in {source} can't be read and are reset: {error.Message}");
            File.Copy(source, source + ".broken", overwrite: true);
        }
    }

    /// <summary>The running program's preferences.</summary>
    public static Preferences Current { get; set; } = new();

    public bool Has(string key) => values.ContainsKey(key);

    /// <summary>Moves a value from an old name to a new one. If the new one already has a value, the old value is discarded.</summary>
    public void Rename(string old, string key)
    {
        if (!values.Remove(old, out var value) || Has(key)) return;
        values[key] = value;
        Save();
    }

    public float Get(string key, float defaultValue) => Read(key, defaultValue);
    public int Get(string key, int defaultValue) => Read(key, defaultValue);
    public string Get(string key, string defaultValue) => Read(key, defaultValue);

    public void Set(string key, float value) => Write(key, JsonValue.Create(value));
    public void Set(string key, int value) => Write(key, JsonValue.Create(value));
    public void Set(string key, string value) => Write(key, JsonValue.Create(value));

    /// <summary>Returns the stored value, or the default if there is none or it has another type.</summary>
    T Read<T>(string key, T defaultValue) => values[key] is JsonValue value && value.TryGetValue<T>(out var found) ? found : defaultValue;

    void Write(string key, JsonValue value)
    {
        values[key] = value;
        Save();
    }

    void Save()
    {
        if (file == null) return;
        try
        {
            if (Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
            // Replace the old file only once the new one is complete, so that a crash doesn't lose the old values. Another window may be
            // doing the same, so each process writes a file of its own.
            var newFile = $"{file}.{Environment.ProcessId}";
            File.WriteAllText(newFile, values.ToJsonString(writeOptions));
            File.Move(newFile, file, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Loop.Log.Error($"The preferences can't be saved in {file}: {error.Message}");
        }
    }
}
