using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Common;

// How to write a record
// =====================
//
//     /// <summary>Request to ...</summary>
//     public class TurnRequest : GameRequestData
//     {
//         public Vector3 Dir;
//         public int Weapon = -1;
//         public List<int> Targets = [];
//
//         public override void Fields(Serializer w)
//         {
//             base.Fields(w);
//             w.Vec3(ref Dir);
//             w.UInt16(ref Weapon);
//             w.List(ref Targets, Codecs.Int32, CollectionOptions.CountAsByte);
//         }
//     }
//
// SerializeType needs a member with the name of the class; nothing else has to be registered. If the receiver should get the base class
// instead, mark the class as [WrittenAsBase].
//
// Fields passes every field to the serializer exactly once, in wire order. The fields of the base class come first. The same code writes
// and reads the record and fills it in tests, so it doesn't distinguish between reading and writing. For optional fields, use an if on a
// field that comes before them:
//
//     w.Int32(ref Acc);
//     if (Acc > 0) w.Float(ref StartSpeed);
//
// There is a method for each type: Bool Byte SByte Int16 UInt16 Int32 UInt32 Int64 Float String Vec3 Vec3Precise Quat Bytes Record.
// Byte, SByte, Int16 and UInt16 take an int and truncate it when writing. Enums use the same methods, such as w.Byte(ref Gender), or
// Name to be written by name. Vec3 keeps thousandths, Vec3Precise the full precision.
//
// w.Record(ref Team) serialises a record or null. When reading, a record of another class becomes null; with w.ExactRecord it is an error.
//
// Collections take a codec for their elements, and CollectionOptions for special cases:
//
//     w.List(ref Ids, Codecs.Int32);
//     w.List(ref Players, Codecs.Record);
//     w.Dict(ref Kits, Codecs.Int32, Codecs.Int32List);
//     w.Dict(ref Props, Codecs.Byte, Codecs.Int32, CollectionOptions.CountAsByte);
//     w.Dict(ref Awards, Codecs.Byte, Codecs.Int32, CollectionOptions.CountAsByte | CollectionOptions.NullAsEmpty);
//     w.Values(ref Bag, cell => cell.Index, CollectionOptions.CountAsByte);      records that contain their own key
//     w.Pairs(ref Keys, ref Values, Codecs.Int16, Codecs.Int32);                 two lists of equal length
//
// For anything else, write your own codec, a method (Serializer w, ref T value), or use a local variable:
//
//     var source = Source?.Id ?? 0;
//     w.Int32(ref source);
//     if (w.IsReading) Source = new SourceInfo(source);
//
// Strings and collections must not be null when they are written, except with NullAsEmpty. Reading always sets them. So declare them
// without "?", and without an initial value if the sender must set them. Declare nested records with "?", also in collections, because
// a peer may send null or a record of another class.
//
// Records are read on the transport thread, so Fields may only use the record itself, tables that no longer change, and Host.Current.
// Received data may be malicious. The serializer checks lengths and nesting depth; if any other value could do harm, Fields must throw
// a WireException. A client then drops the record and logs the error, and a server disconnects the sender.

#pragma warning disable CS8777 // Only reading guarantees that a collection isn't null. Writing leaves a null collection as it is.

/// <summary>Visits the fields of a record, to write them, to read them or for any other purpose.</summary>
public abstract class Serializer
{
    /// <summary>
    /// Maximum number of elements for which memory is allocated in advance. Otherwise, the counts of nested records could together reserve
    /// memory for far more elements than the data contains.
    /// </summary>
    const int MaxPreallocated = 1024;

    /// <summary>Whether the serializer sets the fields. Otherwise it only uses their values.</summary>
    public abstract bool IsReading { get; }

    public abstract void Bool(ref bool value);
    public abstract void Byte(ref int value);
    public abstract void SByte(ref int value);
    public abstract void Int16(ref int value);
    public abstract void UInt16(ref int value);
    public abstract void Int32(ref int value);
    public abstract void UInt32(ref uint value);
    public abstract void Int64(ref long value);
    public abstract void Float(ref float value);
    public abstract void String([NotNull] ref string? value);

    /// <summary>Serialises a time. When writing, the field is first set to the current game clock.</summary>
    public void Timestamp(ref long value)
    {
        if (!IsReading) value = TimeManager.Instance.GetTime();
        Int64(ref value);
    }

    /// <summary>Serialises a vector with a precision of one thousandth.</summary>
    public abstract void Vec3(ref Vector3 value);

    /// <summary>Serialises a vector with full precision.</summary>
    public abstract void Vec3Precise(ref Vector3 value);

    public abstract void Quat(ref Quaternion value);

    /// <summary>Serialises raw bytes. Null is written as an empty block. Reading an empty block leaves the field unchanged.</summary>
    public abstract void Bytes(ref byte[]? value);

    public void Byte<E>(ref E value) where E : struct, Enum => Byte(ref AsInt32(ref value));
    public void SByte<E>(ref E value) where E : struct, Enum => SByte(ref AsInt32(ref value));
    public void Int16<E>(ref E value) where E : struct, Enum => Int16(ref AsInt32(ref value));
    public void UInt16<E>(ref E value) where E : struct, Enum => UInt16(ref AsInt32(ref value));
    public void Int32<E>(ref E value) where E : struct, Enum => Int32(ref AsInt32(ref value));

    /// <summary>Serialises an enum member by its name.</summary>
    public virtual void Name<E>(ref E value) where E : struct, Enum
    {
        string? name = value.ToString();
        String(ref name);
        if (IsReading && !Enum.TryParse(name, out value)) throw new WireException($"{typeof(E).Name} has no member {name}");
    }

    /// <summary>Serialises a record or null. When reading, a record that doesn't match the field's class becomes null.</summary>
    public void Record<T>(ref T? value) where T : MySerializable?
    {
        var record = Nested(value, typeof(T));
        if (IsReading) value = record as T;
    }

    /// <summary>Serialises a record or null. When reading, a record that doesn't match the field's class is an error.</summary>
    public void ExactRecord<T>(ref T? value) where T : MySerializable?
    {
        var record = Nested(value, typeof(T));
        if (!IsReading) return;
        value = record as T;
        if (value == null && record != null) throw new WireException($"expected {typeof(T).Name}, got {record.GetType().Name}");
    }

    public void List<T>([NotNull] ref List<T>? list, Codec<T> codec, CollectionOptions options = CollectionOptions.None)
    {
        var count = Count(list?.Count, options);
        if (IsReading)
        {
            // Reuse the empty list that the record's constructor created.
            var items = list is { Count: 0 } ? list : [];
            items.EnsureCapacity(Math.Min(count, MaxPreallocated));
            for (var i = 0; i < count; i++)
            {
                T item = default!;
                codec(this, ref item);
                items.Add(item);
            }
            list = items;
        }
        else
        {
            foreach (ref var item in CollectionsMarshal.AsSpan(list)) codec(this, ref item);
        }
    }

    public void Dict<K, V>(
        [NotNull] ref Dictionary<K, V>? dict, Codec<K> key, Codec<V> value, CollectionOptions options = CollectionOptions.None)
        where K : notnull
    {
        var count = Count(dict?.Count, options);
        if (IsReading)
        {
            var pairs = dict is { Count: 0 } ? dict : [];
            pairs.EnsureCapacity(Math.Min(count, MaxPreallocated));
            for (var i = 0; i < count; i++)
            {
                K k = default!;
                V v = default!;
                key(this, ref k);
                value(this, ref v);
                if (options.HasFlag(CollectionOptions.LastWins)) pairs[k] = v;
                else pairs.Add(k, v);
            }
            dict = pairs;
        }
        else if (count > 0)
        {
            foreach (var (k, v) in dict!)
            {
                var (keyCopy, valueCopy) = (k, v);
                key(this, ref keyCopy);
                value(this, ref valueCopy);
            }
        }
    }

    /// <summary>
    /// Serialises only the values of a dictionary, because each record contains its own key. When reading, a null value is an error.
    /// </summary>
    public void Values<K, V>([NotNull] ref Dictionary<K, V>? dict, Func<V, K> key, CollectionOptions options = CollectionOptions.None)
        where K : notnull where V : MySerializable
    {
        var count = Count(dict?.Count, options);
        if (IsReading)
        {
            var values = new Dictionary<K, V>(Math.Min(count, MaxPreallocated));
            for (var i = 0; i < count; i++)
            {
                V? value = null;
                ExactRecord(ref value);
                if (value == null) throw new WireException($"a {typeof(V).Name} is missing");
                values.Add(key(value), value);
            }
            dict = values;
        }
        else if (count > 0)
        {
            foreach (var value in dict!.Values) Nested(value, typeof(V));
        }
    }

    /// <summary>Serialises two lists of equal length as pairs.</summary>
    public void Pairs<A, B>(
        [NotNull] ref List<A>? first, [NotNull] ref List<B>? second, Codec<A> firstCodec, Codec<B> secondCodec,
        CollectionOptions options = CollectionOptions.None)
    {
        if (!IsReading && first?.Count != second?.Count) throw new WireException("two lists that are written as pairs differ in length");
        var count = Count(first?.Count, options);
        if (IsReading) (first, second) = ([], []);
        for (var i = 0; i < count; i++)
        {
            var (a, b) = IsReading ? (default!, default!) : (first![i], second![i]);
            firstCodec(this, ref a);
            secondCodec(this, ref b);
            if (!IsReading) continue;
            first!.Add(a);
            second!.Add(b);
        }
    }

    /// <summary>Serialises the number of elements that follow, for a record that loops over them itself.</summary>
    /// <param name="count">The number when writing, or null if there is no collection.</param>
    public abstract int Count(int? count, CollectionOptions options = CollectionOptions.None);

    /// <summary>Visits a nested record.</summary>
    /// <param name="declaredType">The declared class of the field.</param>
    /// <returns>When reading, the new value of the field.</returns>
    protected abstract MySerializable? Nested(MySerializable? record, Type declaredType);

    static ref int AsInt32<E>(ref E value) where E : struct, Enum
    {
        if (Unsafe.SizeOf<E>() != sizeof(int)) throw new NotSupportedException($"{typeof(E).Name} is not a 32-bit enum");
        return ref Unsafe.As<E, int>(ref value);
    }
}
