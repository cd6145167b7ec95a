using System.Text.Json;
using System.Text.Json.Nodes;

namespace Engine;

/// <summary>
/// Small values by name that outlive the program: numbers and texts in one file of the user's. Without a file they live as long as the
/// program.
/// </summary>
public sealed class Preferences
{
    static readonly JsonSerializerOptions readable = new() { WriteIndented = true };

    /// <summary>Else a name that somebody has written twice is noticed only when it is too late.</summary>
    static readonly JsonDocumentOptions strict = new() { AllowDuplicateProperties = false };

    readonly string? file;
    readonly JsonObject values = [];

    public Preferences(string? file = null)
    {
        this.file = file;
        if (file == null || !File.Exists(file)) return;
        try
        {
            values = JsonNode.Parse(File.ReadAllText(file), documentOptions: strict) as JsonObject ?? values;
        }
        catch (JsonException error)
        {
            Loop.Log.Error($"The preferences in {file} can't be read and start anew: {error.Message}");
            File.Copy(file, file + ".broken", overwrite: true);
        }
    }

    /// <summary>Those of this run.</summary>
    public static Preferences Current { get; set; } = new();

    public bool Has(string key) => values.ContainsKey(key);

    /// <summary>Gives the value of an old name its new one, unless that has a value already.</summary>
    public void Rename(string old, string key)
    {
        if (!values.Remove(old, out var value) || Has(key)) return;
        values[key] = value;
        Save();
    }

    public float Get(string key, float absent) => Read(key, absent);
    public int Get(string key, int absent) => Read(key, absent);
    public string Get(string key, string absent) => Read(key, absent);

    public void Set(string key, float value) => Write(key, JsonValue.Create(value));
    public void Set(string key, int value) => Write(key, JsonValue.Create(value));
    public void Set(string key, string value) => Write(key, JsonValue.Create(value));

    /// <summary>The value, or the given one where there is none or one of another kind.</summary>
    T Read<T>(string key, T absent) => values[key] is JsonValue value && value.TryGetValue<T>(out var found) ? found : absent;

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
            // A crash in between must not cost the old values.
            File.WriteAllText(file + ".new", values.ToJsonString(readable));
            File.Move(file + ".new", file, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Loop.Log.Error($"The preferences can't be kept in {file}: {error.Message}");
        }
    }
}
