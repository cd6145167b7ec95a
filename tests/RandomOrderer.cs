using System.Security.Cryptography;
using System.Text;
using Xunit.Sdk;
using Xunit.v3;

[assembly: TestCollectionOrderer(typeof(RandomOrderer)), TestClassOrderer(typeof(RandomOrderer))]
[assembly: TestMethodOrderer(typeof(RandomOrderer)), TestCaseOrderer(typeof(RandomOrderer))]

/// <summary>
/// Runs the tests in a random order, so that a test that depends on what another one has left behind is noticed. The seed alone decides
/// which of two tests runs first, so the order stays the same in another folder, and if a filter leaves out other tests.
/// </summary>
sealed class RandomOrderer : ITestCollectionOrderer, ITestClassOrderer, ITestMethodOrderer, ITestCaseOrderer
{
    public IReadOnlyCollection<T> OrderTestCollections<T>(IReadOnlyCollection<T> all) where T : ITestCollection =>
        Order(all, collection => collection.TestCollectionDisplayName);

    public IReadOnlyCollection<T?> OrderTestClasses<T>(IReadOnlyCollection<T?> all) where T : notnull, ITestClass =>
        Order(all, type => type?.TestClassName);

    public IReadOnlyCollection<T?> OrderTestMethods<T>(IReadOnlyCollection<T?> all) where T : notnull, ITestMethod =>
        Order(all, method => method?.MethodName);

    public IReadOnlyCollection<T> OrderTestCases<T>(IReadOnlyCollection<T> all) where T : notnull, ITestCase =>
        Order(all, test => test.TestCaseDisplayName);

    static T[] Order<T>(IEnumerable<T> all, Func<T, string?> getName) =>
        [.. all.OrderBy(item => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes($"{Randomizer.Seed} {getName(item)}"))))];
}
