namespace Common;

/// <summary>Keeps one thing to be used again. Safe on every thread: who finds it taken makes another.</summary>
sealed class Spare<T> where T : class, new()
{
    T? spare;

    public T Take() => Interlocked.Exchange(ref spare, null) ?? new T();

    public void Return(T used) => Volatile.Write(ref spare, used);
}
