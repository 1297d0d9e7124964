using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

// What the hero has at a grade, and at the next.
public sealed partial class HeroThrough
{
    private const int LineHeight = 29;

    private static readonly AttrType[] Basic =
        [AttrType.hp, AttrType.attack, AttrType.magic, AttrType.armor, AttrType.magic_resist];

    /// <summary>Before the lines, in the same order.</summary>
    private static readonly string[] Icons = ["Health", "Attack", "Magic", "Armour", "Resistance"];

    /// <summary>
    /// All that a hero has at a grade, their gear and levels included: what the grade alone gives would promise too much.
    /// </summary>
    private static string[] ValuesOf(HeroData hero, HeroAttrNode grade)
    {
        var now = hero.isHas ? playerData.GetHeroAttriNode(hero.id, hero.grade) : null;
        return [.. Basic.Select(type => ValueOf(grade, type) + (now == null ? 0 : hero.finalAttrs[(int)type] - ValueOf(now, type)))
            .Select(static value => NumberText.Of(MathF.Floor(value)))];

        static float ValueOf(HeroAttrNode row, AttrType type) => row.base_Propers[(int)type];
    }

    /// <summary>What a hero neither has nor gets, as a healer attack, has no line.</summary>
    private void ShowHeroGradeProprity(HeroData hero, HeroAttrNode row)
    {
        if (playerData.GetHeroAttriNode(hero.id, hero.grade + 1) is not { } next)
            return;
        var (now, then) = (ValuesOf(hero, row), ValuesOf(hero, next));
        var lines = Enumerable.Range(0, Basic.Length).Where(i => now[i] != "0" || then[i] != "0").ToArray();
        _heroPropriName.Text = Column(static i => HeroAttributeData.Instance.GetHeroAttribute((int)Basic[i]));
        FerrowUtil.SetLabelConfig(_heroPropriName, 120202);
        _heroCurPropri.Text = Column(i => Amount(now[i]));
        _heroNextPropri.Text = Column(i => Amount(then[i]));
        for (var i = 0; i < Icons.Length; i++)
        {
            Place(Icons[i], Icons[0], Array.IndexOf(lines, i));
            Place($"Arrow{i + 1}", "Arrow1", Array.IndexOf(lines, i));
        }

        string Column(Func<int, string> cell) => string.Concat(lines.Select(i => cell(i) + "\n"));

        static string Amount(string value) => FerrowUtil.Amount(FerrowUtil.StringToDouble(value));

        void Place(string name, string first, int line)
        {
            var part = _HeroAttrParPoint.Find(name)!;
            part.Active = line >= 0;
            part.LocalPosition = part.LocalPosition with { Y = _HeroAttrParPoint.Find(first)!.LocalPosition.Y - line
                * LineHeight };
        }
    }
}
