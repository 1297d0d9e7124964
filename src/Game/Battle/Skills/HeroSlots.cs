using System.Collections;

namespace Harbour.Game;

/// <summary>Skills of single heroes that differ from all others in one way: each by its hero and its place.</summary>
public sealed class HeroSlots : IEnumerable<(MobaObjectID Hero, int Site)>
{
    private readonly HashSet<(MobaObjectID, int)> slots = [];

    public void Add((MobaObjectID Hero, int Site) slot) => slots.Add(slot);

    public bool Has(CharacterState? caster, SkillNode row) => caster != null && slots.Contains((caster.mCurMobalId, row.site));

    public IEnumerator<(MobaObjectID Hero, int Site)> GetEnumerator() => slots.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
