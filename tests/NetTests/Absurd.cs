/*
 * Makes random records by posing as a serializer that reads. Make creates a record and calls its
 * Fields, which asks this class for each value, and the overrides answer with odd or extreme ones
 * instead of data from a stream. Nested records are built the same way through Nested, and depth,
 * shared by both, limits how far that goes.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Common;

namespace NetTests;

/// <summary>Fills records with what can be written and makes no sense.</summary>
sealed class Absurd(Random random) : Serializer
{
    const int MaxDepth = 4, Attempts = 100;

    // Some of them are classes, entities and players that exist.
    static readonly int[] numbers = [0, 1, 2, 3, 5, 10, 11, 12, 24, 100, 110, 301, 515, 8000, 9001, 65535, -1, int.MinValue, int.MaxValue];
    static readonly float[] sizes = [0, 1, -1, 0.001f, 1e9f, -1e9f, float.MaxValue, float.NaN, float.PositiveInfinity];
    static readonly string[] texts =
        ["", " ", "x", "Anna", "{0}", "'; DROP TABLE accounts; --", "../../x", new('y', 3000), "\0\n", "remote_1_2_3_4_5.png"];
    /// <summary>
    /// Numbers of SerializeType without a record class are dropped, so each entry here can be tried
    /// as a type.
    /// </summary>
    static readonly Type[] classes = [.. Enum.GetValues<SerializeType>().Select(id => RecordClasses.ClassOf((int)id)).OfType<Type>()];

    int depth;

    /// <summary>Numbers of those whom it may concern. They come more often than others.</summary>
    public int[] Known { get; set; } = [1];

    /// <summary>
    /// Records are told that they are being read, so they take the values that the overrides
    /// assign.
    /// </summary>
    public override bool IsReading => true;

    /// <returns>None when nothing that came to mind could be written.</returns>
    public MySerializable? Make(Type type)
    {
        for (var attempt = 0; attempt < Attempts; attempt++)
        {
            try
            {
                // Reset for each attempt, because an exception inside Nested skips the decrement
                // and leaves the depth too high.
                depth = 0;
                // A message may name only what all of a kind have in common.
                var kind = type.IsAbstract ? Any(classes.Where(type.IsAssignableFrom).ToArray()) : type;
                var record = (MySerializable)Activator.CreateInstance(kind)!;
                record.Fields(this);
                return record;
            }
            catch (Exception problem) when (problem is WireException or ArgumentException or NullReferenceException) { }
        }
        return null;
    }

    /// <summary>
    /// One time in three a known number is taken, otherwise one from the fixed list, which may also
    /// hold known ones.
    /// </summary>
    int Number() => Any(random.Next(3) == 0 ? Known : numbers);

    /// <summary>
    /// The array must not be empty, as there would be no element to return.
    /// </summary>
    T Any<T>(T[] values) => values[random.Next(values.Length)];

    public override void Bool(ref bool value) => value = random.Next(2) == 0;
    /// <summary>
    /// Three times in four the value is below 12, where small codes are likelier to mean something.
    /// Otherwise it is anything from 0 to 255.
    /// </summary>
    public override void Byte(ref int value) => value = random.Next(4) == 0 ? random.Next(256) : random.Next(12);
    public override void SByte(ref int value) => value = random.Next(-2, 4);
    public override void Int16(ref int value) => value = (short)Number();
    public override void UInt16(ref int value) => value = (ushort)Number();
    public override void Int32(ref int value) => value = Number();
    public override void UInt32(ref uint value) => value = (uint)Any(numbers);
    public override void Int64(ref long value) => value = random.Next(3) == 0 ? random.NextInt64() : Any(numbers);
    public override void Float(ref float value) => value = Any(sizes);
    public override void String([NotNull] ref string? value) => value = Any(texts);
    public override void Vec3(ref Vector3 value) => value = new(random.Next(-9, 9), Any(numbers), random.Next(-9, 9));
    public override void Vec3Precise(ref Vector3 value) => value = new(Any(sizes), 0, Any(sizes));
    public override void Quat(ref Quaternion value) => value = new(Any(sizes), Any(sizes), 0, Any(sizes));
    public override void Bytes(ref byte[]? value) => random.NextBytes(value = new byte[random.Next(20)]);
    public override void Name<E>(ref E value) => value = Any(Enum.GetValues<E>());
    /// <summary>
    /// Collections get 0 to 2 elements whatever count is passed, which keeps records small.
    /// </summary>
    public override int Count(int? count, CollectionOptions with = CollectionOptions.None) => random.Next(3);

    protected override MySerializable? Nested(MySerializable? record, Type declared)
    {
        var fitting = classes.Where(declared.IsAssignableFrom).ToArray();
        // Ends the nesting at four levels below the outermost record, when no class fits, or by
        // chance one time in eight. A record that cannot do without the nested one may then throw,
        // and Make tries again.
        if (depth == MaxDepth || fitting.Length == 0 || random.Next(8) == 0) return null;
        record = (MySerializable)Activator.CreateInstance(Any(fitting))!;
        depth++;
        record.Fields(this);
        depth--;
        return record;
    }
}
