namespace Common;

/// <summary>What servers and tools of one installation share and nobody else knows.</summary>
/// <param name="CipherKey">Scrambles bytes between them.</param>
/// <param name="SignWord">Part of the sign of requests.</param>
public sealed record SharedSecrets(string CipherKey, string SignWord)
{
    /// <summary>Those of this thread's host, else those of the environment.</summary>
    /// <exception cref="InvalidOperationException">They are not set.</exception>
    public static SharedSecrets Current => Host.Current.Secrets
        ?? new(FromEnvironment("TUMBLIX_CIPHER_KEY"), FromEnvironment("TUMBLIX_SIGN_WORD"));

    static string FromEnvironment(string name)
    {
        var value = Environment.GetEnvironmentVariable(name);
        return string.IsNullOrEmpty(value) ? throw new InvalidOperationException($"The setting {name} is missing.") : value;
    }
}
