using System.Globalization;
using Xunit.Abstractions;

namespace Harbour.Tests;

/// <summary>Several processes pass the tests of one project side by side: with SHARE=2/3 this one has the second third of the classes.</summary>
public sealed class Share : ITestCollectionOrderer
{
    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> testCollections)
    {
        var share = (Environment.GetEnvironmentVariable("SHARE") ?? "1/1").Split('/');
        var (own, all) = (int.Parse(share[0], CultureInfo.InvariantCulture), int.Parse(share[1], CultureInfo.InvariantCulture));
        return testCollections.OrderBy(static classes => classes.DisplayName, StringComparer.Ordinal).Where((_, n) => n % all == own - 1);
    }
}
