/*
 * Wraps the methods of Wire as static methods with the signature of Word<T>, so that a collection
 * method can be handed one of them for its elements, as Int32List hands Int32 to List. They keep
 * no state: the Wire that is passed in does the work, and the element goes by reference so that it
 * can be replaced.
 */
using System.Numerics;

namespace Common;

/// <summary>Goes over one element of a collection.</summary>
public delegate void Word<T>(Wire w, ref T value);

/// <summary>The words of <see cref="Wire"/> for the elements of collections.</summary>
public static class As
{
    public static void Bool(Wire w, ref bool value) => w.Bool(ref value);
    /// <summary>
    /// The name states the format and the parameter the type in memory, so a List&lt;int&gt; can
    /// use Byte, Int16 or Int32 for its elements. Both ends have to pick the same one.
    /// </summary>
    public static void Byte(Wire w, ref int value) => w.Byte(ref value);
    public static void SByte(Wire w, ref int value) => w.SByte(ref value);
    public static void Int16(Wire w, ref int value) => w.Int16(ref value);
    public static void UInt16(Wire w, ref int value) => w.UInt16(ref value);
    public static void Int32(Wire w, ref int value) => w.Int32(ref value);
    public static void UInt32(Wire w, ref uint value) => w.UInt32(ref value);
    public static void Int64(Wire w, ref long value) => w.Int64(ref value);
    public static void Float(Wire w, ref float value) => w.Float(ref value);
    public static void String(Wire w, ref string value) => w.String(ref value);
    public static void Vec3(Wire w, ref Vector3 value) => w.Vec3(ref value);
    public static void Vec3P(Wire w, ref Vector3 value) => w.Vec3P(ref value);
    public static void Quat(Wire w, ref Quaternion value) => w.Quat(ref value);

    /// <summary>
    /// These overloads take enum elements directly. The constraint keeps them from competing with
    /// the overloads above for plain numbers.
    /// </summary>
    public static void Byte<E>(Wire w, ref E value) where E : struct, Enum => w.Byte(ref value);
    public static void SByte<E>(Wire w, ref E value) where E : struct, Enum => w.SByte(ref value);
    public static void Int16<E>(Wire w, ref E value) where E : struct, Enum => w.Int16(ref value);
    public static void UInt16<E>(Wire w, ref E value) where E : struct, Enum => w.UInt16(ref value);
    public static void Int32<E>(Wire w, ref E value) where E : struct, Enum => w.Int32(ref value);
    public static void Name<E>(Wire w, ref E value) where E : struct, Enum => w.Name(ref value);

    /// <summary>A record or none, which also stands for one of another class.</summary>
    public static void Record<T>(Wire w, ref T value) where T : MySerializable? => w.Record(ref value!);

    /// <summary>A record or none; one of another class fails the read.</summary>
    public static void ExactRecord<T>(Wire w, ref T value) where T : MySerializable? => w.ExactRecord(ref value!);

    /// <summary>
    /// Int32 resolves to the overload for int here, because int isn't an enum.
    /// </summary>
    public static void Int32List(Wire w, ref List<int> value) => w.List(ref value!, Int32);
}
