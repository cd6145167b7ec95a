using System.Collections;
using System.Reflection;
using Common;

namespace NetTests;

/// <summary>Requests that are well formed and make no sense.</summary>
public class RequestFuzzTests
{
    static readonly Type[] records =
        [.. typeof(RequestData).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(RequestData)) && !type.IsAbstract && RecordClasses.ClassOf((int)RecordClasses.IdOf(type)) == type)];

    static readonly int[] numbers = [.. typeof(ReqType).GetFields().Where(field => field.IsLiteral).Select(field => (int)field.GetRawConstantValue()!)];
    static readonly int[] values = [0, 1, 2, 3, 10, 11, 12, 100, 110, 301, 8000, 9001, 65535, -1, int.MinValue, int.MaxValue];
    static readonly string[] texts = ["", " ", "x", "Anna", "{0}", "'; DROP TABLE accounts; --", "../../x", new('y', 3000), "\0\n", "remote_1_2_3_4_5.png"];

    [Fact(Explicit = true)]
    public void Whatever_a_player_asks_the_server_does_not_stumble()
    {
        using var world = new TestWorld("anna");
        var players = new[] { LobbyTests.Grown(world, "anna"), world.NewPlayer("ben").LogIn() };
        var random = new Random(5);
        var (sent, answered) = (0, 0);
        for (var round = 0; round < 60; round++)
        {
            foreach (var number in numbers.Where(number => number < 2500))
            {
                // Most numbers take one record class only, so each gets its share of all.
                foreach (var type in records.Where(_ => random.Next(6) == 0))
                {
                    var player = players[random.Next(2)];
                    player.Send(player.Handle, number, (RequestData)Make(type, random), (_, _) => answered++);
                    if (++sent % 8 == 0) world.Step();
                }
            }
        }
        world.Run(2);
        Assert.True(world.Log.Count == 0, string.Join("\n", world.Log));
        Assert.Equal(sent, answered);
    }

    static object Make(Type type, Random random)
    {
        var record = Activator.CreateInstance(type)!;
        foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Instance)) field.SetValue(record, Value(field.FieldType, random) ?? field.GetValue(record));
        return record;
    }

    static object? Value(Type type, Random random)
    {
        if (type == typeof(string)) return texts[random.Next(texts.Length)];
        if (type == typeof(int)) return values[random.Next(values.Length)];
        if (type == typeof(bool)) return random.Next(2) == 0;
        if (type.IsEnum) return Enum.ToObject(type, random.Next(-1, 12));
        if (type == typeof(List<int>))
            return Enumerable.Range(0, random.Next(5)).Select(_ => values[random.Next(values.Length)]).ToList();
        if (type.IsGenericType && typeof(IDictionary).IsAssignableFrom(type))
        {
            var dictionary = (IDictionary)Activator.CreateInstance(type)!;
            var (key, value) = (type.GetGenericArguments()[0], type.GetGenericArguments()[1]);
            if (Value(key, random) is { } k && Value(value, random) is { } v) dictionary[k] = v;
            return dictionary;
        }
        return null;
    }
}
