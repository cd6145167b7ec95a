using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Common;

// How to write a record
// =====================
//
//     /// <summary>What the record is for.</summary>
//     public class TurnRequest : GameRequestData
//     {
//         public Vector3 Dir;
//         public int Weapon = -1;
//         public List<int> Targets = [];
//
//         public override void Fields(Wire w)
//         {
//             base.Fields(w);
//             w.Vec3(ref Dir);
//             w.UInt16(ref Weapon);
//             w.List(ref Targets, As.Int32, With.ByteCount);
//         }
//     }
//
// That is all: a class named as its member of SerializeType is found by its id. A class without a member of its
// own travels as its nearest base that has one.
//
// Fields names each field once, in wire order, the base's first. The same lines write, read and fill test records, so
// there is no branch for the direction. A group that is not always there is an if on a field named before:
//
//     w.Int32(ref Acc);
//     if (Acc > 0) w.Float(ref StartSpeed);
//
// Words: Bool Byte SByte Int16 UInt16 Int32 UInt32 Int64 Float String Vec3 Vec3P Quat Bytes Record.
// Whole numbers are int in memory and are cut to the word's width; enumerations take the same words
// (w.Byte(ref Gender)), or Name when their member's name travels. Vec3 keeps thousandths, Vec3P all.
//
// w.Record(ref Team) is a record or none; one of another class reads as none. w.ExactRecord fails the read instead.
//
// Collections take the word of their elements from As, and what is special about them from With:
//
//     w.List(ref Ids, As.Int32);                                     w.List(ref Players, As.Record);
//     w.Dict(ref Props, As.Byte, As.Int32, With.ByteCount);          w.Dict(ref Kits, As.Int32, As.Int32List);
//     w.Dict(ref Awards, As.Byte, As.Int32, With.ByteCount | With.NoneAsEmpty);
//     w.Values(ref Bag, cell => cell.Index, With.ByteCount);         records that carry their own key
//     w.Pairs(ref Keys, ref Values, As.Int16, As.Int32);             two lists that travel side by side
//
// Anything else is a small function (Wire w, ref T value) in place of a word of As, or a local variable:
//
//     var source = Source?.Id ?? 0;
//     w.Int32(ref source);
//     if (w.Reading) Source = new SourceInfo { Id = source };
//
// A text or collection must not be none when it is written (but With.NoneAsEmpty); reading always sets it. Declare it
// without "?", and leave it without a value where the sender has to set it. Declare nested records with "?", also those
// in collections: a peer may send none, or one of another class.
//
// Records are read on the transport thread: Fields touches nothing but the record, tables that no longer change, and
// Host.Current. Input may be hostile: lengths and depth are checked here; whatever else could do harm, throw on
// (WireException); the whole read then gives none and one line in the log.

#pragma warning disable CS8777 // Collections that are none stay so when they are written; only reading sets them.

/// <summary>Goes over the fields of a record: to write them, to read them, or for any other purpose.</summary>
public abstract class Serializer
{
    /// <summary>
    /// The most elements that get memory before they are there. Records can be nested, so that together their counts could
    /// promise far more than the bytes hold.
    /// </summary>
    const int MaxPreallocated = 1024;

    /// <summary>Whether the fields get their values from here; otherwise they only show them.</summary>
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

    /// <summary>The game clock at the moment of writing, whatever the field held.</summary>
    public void Timestamp(ref long value)
    {
        if (!IsReading) value = TimeManager.Instance.GetTime();
        Int64(ref value);
    }

    /// <summary>A vector in thousandths.</summary>
    public abstract void Vec3(ref Vector3 value);

    /// <summary>A vector with all its digits.</summary>
    public abstract void Vec3Precise(ref Vector3 value);

    public abstract void Quat(ref Quaternion value);

    /// <summary>Raw bytes; none travels like an empty block, and an empty block leaves the field as it was.</summary>
    public abstract void Bytes(ref byte[]? value);

    public void Byte<E>(ref E value) where E : struct, Enum => Byte(ref AsInt32(ref value));
    public void SByte<E>(ref E value) where E : struct, Enum => SByte(ref AsInt32(ref value));
    public void Int16<E>(ref E value) where E : struct, Enum => Int16(ref AsInt32(ref value));
    public void UInt16<E>(ref E value) where E : struct, Enum => UInt16(ref AsInt32(ref value));
    public void Int32<E>(ref E value) where E : struct, Enum => Int32(ref AsInt32(ref value));

    /// <summary>An enumeration that travels by its member's name.</summary>
    public virtual void Name<E>(ref E value) where E : struct, Enum
    {
        string? name = value.ToString();
        String(ref name);
        if (IsReading && !Enum.TryParse(name, out value)) throw new WireException($"{typeof(E).Name} has no member {name}");
    }

    /// <summary>A record or none. One of another class than the field's reads as none.</summary>
    public void Record<T>(ref T? value) where T : MySerializable?
    {
        var record = Nested(value, typeof(T));
        if (IsReading) value = record as T;
    }

    /// <summary>A record or none. One of another class than the field's fails the read.</summary>
    public void ExactRecord<T>(ref T? value) where T : MySerializable?
    {
        var record = Nested(value, typeof(T));
        if (!IsReading) return;
        value = record as T;
        if (value == null && record != null) throw new WireException($"{record.GetType().Name} stands where {typeof(T).Name} belongs");
    }

    public void List<T>([NotNull] ref List<T>? list, Codec<T> word, CollectionOptions with = CollectionOptions.None)
    {
        var count = Count(list?.Count, with);
        if (IsReading)
        {
            // An empty one, fresh from the constructor, is filled.
            var items = list is { Count: 0 } ? list : [];
            items.EnsureCapacity(Math.Min(count, MaxPreallocated));
            for (var i = 0; i < count; i++)
            {
                T item = default!;
                word(this, ref item);
                items.Add(item);
            }
            list = items;
        }
        else
        {
            foreach (ref var item in CollectionsMarshal.AsSpan(list)) word(this, ref item);
        }
    }

    public void Dict<K, V>([NotNull] ref Dictionary<K, V>? dict, Codec<K> key, Codec<V> value, CollectionOptions with = CollectionOptions.None) where K : notnull
    {
        var count = Count(dict?.Count, with);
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
                if (with.HasFlag(CollectionOptions.LastWins)) pairs[k] = v;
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
    /// A dictionary of records of which only the values travel, since each knows its key. None among them fails the read.
    /// </summary>
    public void Values<K, V>([NotNull] ref Dictionary<K, V>? dict, Func<V, K> key, CollectionOptions with = CollectionOptions.None)
        where K : notnull where V : MySerializable
    {
        var count = Count(dict?.Count, with);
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

    /// <summary>Two lists of one length that travel as pairs.</summary>
    public void Pairs<A, B>(
        [NotNull] ref List<A>? first, [NotNull] ref List<B>? second, Codec<A> firstWord, Codec<B> secondWord, CollectionOptions with = CollectionOptions.None)
    {
        if (!IsReading && first?.Count != second?.Count) throw new WireException("two lists that travel as pairs differ in length");
        var count = Count(first?.Count, with);
        if (IsReading) (first, second) = ([], []);
        for (var i = 0; i < count; i++)
        {
            var (a, b) = IsReading ? (default!, default!) : (first![i], second![i]);
            firstWord(this, ref a);
            secondWord(this, ref b);
            if (!IsReading) continue;
            first!.Add(a);
            second!.Add(b);
        }
    }

    /// <summary>The number of elements that follow, for a record that goes over them itself.</summary>
    /// <param name="count">The number when writing; none where there is no collection.</param>
    public abstract int Count(int? count, CollectionOptions with = CollectionOptions.None);

    /// <summary>Goes over a nested record.</summary>
    /// <param name="declared">The class that the field declares.</param>
    /// <returns>The record that the field gets when reading.</returns>
    protected abstract MySerializable? Nested(MySerializable? record, Type declared);

    static ref int AsInt32<E>(ref E value) where E : struct, Enum
    {
        if (Unsafe.SizeOf<E>() != sizeof(int)) throw new NotSupportedException($"{typeof(E).Name} is no 32-bit enumeration");
        return ref Unsafe.As<E, int>(ref value);
    }
}
