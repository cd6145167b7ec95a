namespace Common;

/// <summary>A thread-safe pool for a single object. While the object is rented, further calls create new ones.</summary>
sealed class ObjectPool<T> where T : class, new()
{
    T? item;

    public T Rent() => Interlocked.Exchange(ref item, null) ?? new T();

    public void Return(T used) => Volatile.Write(ref item, used);
}
