/*
 * Holds one stack, whose id is given at construction and whose count starts at 0.
 */
namespace Harbour.Game;

/// <summary>A stack of an item.</summary>
public partial class ItemData(long id)
{
    public long Id { get; set; } = id;

    public int Count { get; set; }

    public virtual string Name { get; set; } = "";

    public GradeType GradeTYPE { get; set; }
}
