namespace Common;

/// <summary>Secrets that the servers and tools of one installation share.</summary>
/// <param name="CipherKey">Key for obfuscating the data that they exchange.</param>
/// <param name="SignWord">Secret part of request signatures.</param>
public sealed record SharedSecrets(string CipherKey, string SignWord)
{
    /// <summary>The current host's secrets, or the values of environment variables if the host has none.</summary>
    /// <exception cref="InvalidOperationException">An environment variable isn't set.</exception>
    public static SharedSecrets Current => Host.Current.Secrets
        ?? new(FromEnvironment("TUMBLIX_CIPHER_KEY"), FromEnvironment("TUMBLIX_SIGN_WORD"));

    static string FromEnvironment(string name)
    {
        var value = Environment.GetEnvironmentVariable(name);
        return string.IsNullOrEmpty(value) ? throw new InvalidOperationException($"The environment variable {name} isn't set.") : value;
    }
}
