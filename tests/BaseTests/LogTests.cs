using Base;

namespace BaseTests;

public class LogTests
{
    [Fact]
    public void Who_logs_goes_on_when_the_terminal_has_been_closed_or_the_disk_is_full()
    {
        var log = new Log(new ClosedTerminal());
        List<string> heard = [];
        log.MessageLogged += (_, message) => heard.Add(message);
        log.Error("The soup is cold.");
        Assert.Equal(["The soup is cold."], heard);
    }

    sealed class ClosedTerminal : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("Input/output error");
    }
}
