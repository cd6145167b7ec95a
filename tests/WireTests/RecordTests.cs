/*
 * Checks the wire format of the records: each readable id survives a round trip, chosen records
 * have exact bytes, and bad input yields null plus a logged error. SerializeUtils writes a
 * two-byte id followed by the fields, and reading uses that id to choose the class. It reports
 * failures through the host and not by throwing, so the tests look at host.Errors after a call.
 * The last two tests guard allocation and static state.
 */
using System.Numerics;
using System.Reflection;
using Common;

namespace WireTests;

public class RecordTests
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so each test starts its own host.
    /// </summary>
    readonly TestHost host = TestHost.Start();

    /// <summary>Whether an id has no class that could be read.</summary>
    static bool IsUnreadable(SerializeType id) => (int)id is 0 or 404 or 531 or 900 or 1006 or 1044 or 1105 or 1269
        or (>= 1325 and <= 1328) or (>= 10000 and <= 10011) or 21002;

    [Fact]
    public void Every_record_comes_back_with_all_its_fields()
    {
        // Runs over the enum itself, so a new id without a class fails here under its own name
        // until it gets a class or is added to IsUnreadable.
        foreach (var id in Enum.GetValues<SerializeType>().Where(id => !IsUnreadable(id)))
        {
            var empty = RecordClasses.Create((int)id);
            Assert.True(empty != null, $"{id} has no class");
            var record = Filler.Fill(empty);
            Assert.Equal(id, record.SerializeType);
            var bytes = SerializeUtils.Serialize(record);
            Assert.True(bytes != null, $"{id}: {string.Join(" ", host.Errors)}");
            var copy = SerializeUtils.Deserialize(bytes);
            Assert.True(copy != null, $"{id}: {string.Join(" ", host.Errors)}");
            Assert.Equal(Lister.List(record), Lister.List(copy));
        }
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Ids_without_a_class_are_read_as_null_with_one_error()
    {
        // Id 0 is left out because it stands for null and is read without an error.
        foreach (var id in Enum.GetValues<SerializeType>().Where(id => id != 0 && IsUnreadable(id)))
        {
            host.Errors.Clear();
            // The two id bytes are the whole input, since reading stops at an id without a class.
            Assert.Null(SerializeUtils.Deserialize(BitConverter.GetBytes((short)id)));
            Assert.Equal([$"序列化对象类型{id}未定义"], host.Errors);
        }
        host.Errors.Clear();
        // Id 1 is not in the enum at all, so the message shows the bare number.
        Assert.Null(SerializeUtils.Deserialize([1, 0]));
        Assert.Equal(["序列化对象类型1未定义"], host.Errors);
    }

    [Fact]
    public void Null_is_two_zero_bytes()
    {
        Assert.Equal([0, 0], SerializeUtils.Serialize(null));
        Assert.Null(SerializeUtils.Deserialize([0, 0]));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Records_have_exactly_these_bytes()
    {
        const string Zero = "00000000";
        // Numbers are little-endian: E804 is the id 0x04E8, then come eight bytes holding 1000,
        // and then Val as four bytes.
        Check(new GameIntMsg { Val = 7 }, "E804 E803000000000000 07000000");
        Check(new GameRequestData(), "B004 0000000000000000");
        Check(new DoubleIntMsg { Val1 = 1, Val2 = -1 }, "3805 01000000 FFFFFFFF");
        // A string is a length byte followed by its text, so "ab" becomes 02 61 62.
        Check(new AAALoginRequest { UserName = "ab", Password = "cd", Version = "1.0" }, "E803 026162 026364 03312E30 00");
        Check(new GMDeleteMessageRequest { GmName = "gm", Sign = "s", Index = 3, ChannelId = 7 }, "284E 02676D 0173 03000000 07000000");
        // Vector components are written as integers in thousandths: 1 becomes 1000 (E8030000) and
        // 10000 becomes 10000000 (80969800). With Acc at 0 no StartSpd follows, and with Dec at -1
        // neither NSpd nor NDir follows.
        Check(new MoveRequest { Time = 2, Rush = true, StartPos = new Vector3(1, 0, -1), Dir = new Vector3(10000, 0, 0), Dec = -1 },
            "2B04 0200000000000000 01 E8030000 00000000 18FCFFFF 80969800 00000000 00000000 00000000 FFFFFFFF");
        // Here Acc and Dec are positive, so the optional fields are present: StartSpd after Acc,
        // then NSpd and NDir after Dec. Speeds are plain floats and are not scaled, so 1.5 is
        // 0000C03F.
        Check(new MoveRequest { Acc = 1, StartSpd = 1.5f, Dec = 2, NSpd = 2, NDir = new Vector3(0, 0, 0.5f) },
            $"2B04 {Zero}{Zero} 00 {Zero}{Zero}{Zero} {Zero}{Zero}{Zero} 01000000 0000C03F 02000000 00000040 {Zero} {Zero} F4010000");
        // A dictionary is a count followed by its pairs. This enum key takes one byte and its
        // value four.
        Check(new PlayerAwardMsg { AwardDict = { [PlayerItemType.Diamond] = 5 } }, "7904 01 04 05000000");
        Check(new LogRequest { LogType = LogType.Error, UserName = "", Name = "", Msg = "x" }, "5D04 03 00 00 0178");
        var message = new ChatMessageInfo { PlayerId = 1, ChannelId = 2, Name = "n", Icon = "", Content = "c", Time = 3, Rank = 70000 };
        // A nested record carries its own id, here C302. Rank takes two bytes, so 70000 goes out
        // as 70000 - 65536 = 4464, which is 7011 in hex.
        Check(new GMSendMessageRequest { GmName = "", Sign = "", Message = message },
            "264E 00 00 C302 01000000 02000000 016E 00 0163 0300000000000000 7011");
        Check(new HotFixRequest(), "1450 00 00000000");
        Check(new PlayerOpenChestRequest(), "1805");
    }

    void Check(MySerializable record, string hex)
    {
        var bytes = Convert.FromHexString(hex.Replace(" ", ""));
        Assert.Equal(bytes, SerializeUtils.Serialize(record));
        // Reading the bytes and writing them again must give the same bytes, which checks the
        // reader without comparing fields. The spaces in the hex text merely separate the fields.
        Assert.Equal(bytes, SerializeUtils.Serialize(SerializeUtils.Deserialize(bytes)));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void A_record_without_its_own_id_is_written_as_its_base()
    {
        // IsType demands the exact class, so the clone is a plain RequestData and no longer a
        // TeamRequestData.
        Assert.IsType<RequestData>(new TeamRequestData().Clone());
        Assert.Equal(SerializeType.RequestData, new RobotRequestData().SerializeType);
    }

    [Fact]
    public void A_record_with_a_missing_string_is_not_written()
    {
        // The string of a new StringRequest is null. Serialize logs this and returns null, and an
        // empty string would have been accepted.
        Assert.Null(SerializeUtils.Serialize(new StringRequest()));
        Assert.Single(host.Errors);
    }

    [Fact]
    public void A_nested_record_of_another_class_is_read_as_null_or_fails_the_read()
    {
        // After two empty strings comes 1805, the id of PlayerOpenChestRequest. That class exists
        // but does not fit the field, so Message becomes null and the rest of the record is kept.
        Assert.Null(((GMSendMessageRequest)SerializeUtils.Deserialize(Convert.FromHexString("264E00001805"))!).Message);
        Assert.Empty(host.Errors);
        Assert.Null(SerializeUtils.Deserialize(Convert.FromHexString("FB041805"))); // a request where a notice belongs
        Assert.Single(host.Errors);
        // A nested id of 0 is a null record, which is valid here and adds no error to the one
        // above.
        Assert.Null(((NoticeAddMsg)SerializeUtils.Deserialize(Convert.FromHexString("FB040000"))!).Notice);
    }

    /// <summary>
    /// The first input names the nested id 1, which has no class. The second has four of the eight
    /// bytes that follow its record id. The third announces two pairs, and both have the key 0. The
    /// second argument just labels the case in the test's name.
    /// </summary>
    [Theory]
    [InlineData("264E00000100", "an unknown nested id")]
    [InlineData("E80401020304", "cut short")]
    [InlineData("79040200010000000001000000", "the same key twice")]
    public void A_failed_read_returns_null_and_logs_one_error(string hex, string _)
    {
        Assert.Null(SerializeUtils.Deserialize(Convert.FromHexString(hex)));
        Assert.Single(host.Errors);
    }

    [Fact]
    public void Reading_and_writing_a_move_allocates_nothing_but_its_record_and_its_bytes()
    {
        // Acc and Dec are set so that the optional fields are written and read too.
        var bytes = SerializeUtils.Serialize(new MoveRequest { Acc = 1, Dec = 1 })!;
        // The baseline is creating the bare record, so any extra object made while reading, such
        // as a boxed value, would break the equality. Writing is measured the same way against a
        // bare array of the same length.
        Assert.Equal(AllocatedBytes(() => new MoveRequest()), AllocatedBytes(() => SerializeUtils.Deserialize(bytes)));
        var move = SerializeUtils.Deserialize(bytes);
        Assert.Equal(AllocatedBytes(() => new byte[bytes.Length]), AllocatedBytes(() => SerializeUtils.Serialize(move)));
    }

    /// <summary>The minimum of many attempts, because a test on another thread may just be using the pooled writer or reader.</summary>
    static long AllocatedBytes(Func<object?> action) => Enumerable.Range(0, 1000).Min(_ =>
    {
        // This counter covers the current thread alone, so allocations by tests on other threads
        // do not add to it. The first attempts may include one-time setup, which the minimum
        // discards.
        var before = GC.GetAllocatedBytesForCurrentThread();
        GC.KeepAlive(action());
        return GC.GetAllocatedBytesForCurrentThread() - before;
    });

    [Fact]
    public void The_host_is_the_only_static_state_that_can_change()
    {
        const BindingFlags Own = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        // Collects static fields that can be reassigned, leaving out constants and readonly
        // fields. Names with '<' are skipped except for backing fields, so a settable static
        // property counts as well. The test looks at the field, not at the object it refers to.
        var changeable = typeof(Host).Assembly.GetTypes()
            .Where(type => !type.Name.StartsWith('<'))
            .SelectMany(type => type.GetFields(Own))
            .Where(field => !field.IsInitOnly && !field.IsLiteral)
            .Where(field => !field.Name.Contains('<') || field.Name.EndsWith("BackingField"))
            .Select(field => $"{field.DeclaringType!.Name}.{field.Name}");
        // Tests run in parallel, so another changeable static field could carry state from one
        // match into another. If one is added, the failure names its class and field.
        Assert.Equal(["Host.current"], changeable);
    }
}
