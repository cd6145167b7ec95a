using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Common;

namespace TestHelpers;

/// <summary>Fills records with values that can be serialised but make no sense.</summary>
sealed class FuzzSerializer(Random random) : Serializer
{
    const int MaxDepth = 4, MaxAttempts = 100;

    // Some of these are ids of classes, entities and players that exist.
    static readonly int[] numbers = [0, 1, 2, 3, 5, 10, 11, 12, 24, 100, 110, 301, 515, 8000, 9001, 65535, -1, int.MinValue, int.MaxValue];
    static readonly float[] floats = [0, 1, -1, 0.001f, 1e9f, -1e9f, float.MaxValue, float.NaN, float.PositiveInfinity];
    static readonly string[] texts =
        ["", " ", "x", "Anna", "{0}", "'; DROP TABLE accounts; --", "../../x", new('y', 3000), "\0\n", "remote_1_2_3_4_5.png"];
    static readonly Type[] recordTypes = [.. Enum.GetValues<SerializeType>().Select(id => RecordClasses.GetClass((int)id)).OfType<Type>()];

    int depth;

    /// <summary>Ids that exist in the current lobby or match. They are used more often than other numbers.</summary>
    public int[] KnownIds { get; set; } = [1];

    public override bool IsReading => true;

    /// <returns>Null if no attempt produced a record that can be serialised.</returns>
    public MySerializable? Create(Type type)
    {
        for (var attempt = 0; attempt < MaxAttempts; attempt++)
        {
            try
            {
                depth = 0;
                // A message may declare only the base class of a record; any subclass will do.
                var recordType = type.IsAbstract ? Pick(recordTypes.Where(type.IsAssignableFrom).ToArray()) : type;
                var record = (MySerializable)Activator.CreateInstance(recordType)!;
                record.Fields(this);
                return record;
            }
            catch (Exception problem) when (problem is WireException or ArgumentException or NullReferenceException) { }
        }
        return null;
    }

    int RandomNumber() => Pick(random.Next(3) == 0 ? KnownIds : numbers);

    T Pick<T>(T[] values) => values[random.Next(values.Length)];

    public override void Bool(ref bool value) => value = random.Next(2) == 0;
    public override void Byte(ref int value) => value = random.Next(4) == 0 ? random.Next(256) : random.Next(12);
    public override void SByte(ref int value) => value = random.Next(-2, 4);
    public override void Int16(ref int value) => value = (short)RandomNumber();
    public override void UInt16(ref int value) => value = (ushort)RandomNumber();
    public override void Int32(ref int value) => value = RandomNumber();
    public override void UInt32(ref uint value) => value = (uint)Pick(numbers);
    public override void Int64(ref long value) => value = random.Next(3) == 0 ? random.NextInt64() : Pick(numbers);
    public override void Float(ref float value) => value = Pick(floats);
    public override void String([NotNull] ref string? value) => value = Pick(texts);
    public override void Vec3(ref Vector3 value) => value = new(random.Next(-9, 9), Pick(numbers), random.Next(-9, 9));
    public override void Vec3Precise(ref Vector3 value) => value = new(Pick(floats), 0, Pick(floats));
    public override void Quat(ref Quaternion value) => value = new(Pick(floats), Pick(floats), 0, Pick(floats));
    public override void Bytes(ref byte[]? value) => random.NextBytes(value = new byte[random.Next(20)]);
    public override void Name<E>(ref E value) => value = Pick(Enum.GetValues<E>());
    public override int Count(int? count, CollectionOptions options = CollectionOptions.None) => random.Next(3);

    protected override MySerializable? Nested(MySerializable? record, Type declaredType)
    {
        var candidates = recordTypes.Where(declaredType.IsAssignableFrom).ToArray();
        if (depth == MaxDepth || candidates.Length == 0 || random.Next(8) == 0) return null;
        record = (MySerializable)Activator.CreateInstance(Pick(candidates))!;
        depth++;
        record.Fields(this);
        depth--;
        return record;
    }
}
