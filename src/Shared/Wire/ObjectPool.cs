namespace Common;

/// <summary>Keeps one thing to be used again. Safe on every thread: who finds it taken makes another.</summary>
sealed class ObjectPool<T> where T : class, new()
{
    T? item;

    public T Rent() => Interlocked.Exchange(ref item, null) ?? new T();

    public void Return(T used) => Volatile.Write(ref item, used);
}
