using System.Numerics;

namespace Common;

/// <summary>Reads or writes one element of a collection.</summary>
public delegate void Codec<T>(Serializer w, ref T value);

/// <summary>The methods of <see cref="Serializer"/> as codecs for the elements of collections.</summary>
public static class Codecs
{
    public static void Bool(Serializer w, ref bool value) => w.Bool(ref value);
    public static void Byte(Serializer w, ref int value) => w.Byte(ref value);
    public static void SByte(Serializer w, ref int value) => w.SByte(ref value);
    public static void Int16(Serializer w, ref int value) => w.Int16(ref value);
    public static void UInt16(Serializer w, ref int value) => w.UInt16(ref value);
    public static void Int32(Serializer w, ref int value) => w.Int32(ref value);
    public static void UInt32(Serializer w, ref uint value) => w.UInt32(ref value);
    public static void Int64(Serializer w, ref long value) => w.Int64(ref value);
    public static void Float(Serializer w, ref float value) => w.Float(ref value);
    public static void String(Serializer w, ref string value) => w.String(ref value);
    public static void Vec3(Serializer w, ref Vector3 value) => w.Vec3(ref value);
    public static void Vec3Precise(Serializer w, ref Vector3 value) => w.Vec3Precise(ref value);
    public static void Quat(Serializer w, ref Quaternion value) => w.Quat(ref value);

    public static void Byte<E>(Serializer w, ref E value) where E : struct, Enum => w.Byte(ref value);
    public static void SByte<E>(Serializer w, ref E value) where E : struct, Enum => w.SByte(ref value);
    public static void Int16<E>(Serializer w, ref E value) where E : struct, Enum => w.Int16(ref value);
    public static void UInt16<E>(Serializer w, ref E value) where E : struct, Enum => w.UInt16(ref value);
    public static void Int32<E>(Serializer w, ref E value) where E : struct, Enum => w.Int32(ref value);
    public static void Name<E>(Serializer w, ref E value) where E : struct, Enum => w.Name(ref value);

    /// <summary>Serialises a record or null. When reading, a record that doesn't match the expected class becomes null.</summary>
    public static void Record<T>(Serializer w, ref T value) where T : MySerializable? => w.Record(ref value!);

    /// <summary>Serialises a record or null. When reading, a record that doesn't match the expected class is an error.</summary>
    public static void ExactRecord<T>(Serializer w, ref T value) where T : MySerializable? => w.ExactRecord(ref value!);

    public static void Int32List(Serializer w, ref List<int> value) => w.List(ref value!, Int32);
}
