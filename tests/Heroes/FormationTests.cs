using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Heroes.Tests;

/// <summary>Formations say who fits where, and what that brings.</summary>
public sealed class FormationTests : Journey
{
    private const int SeaWall = 2;

    /// <summary>Grist and Crumb are guardians, Odo a warrior, Berit a healer.</summary>
    private static readonly HeroData[] Fitting = [.. new long[] { 201000400, 201000500, 201000200, 201000100, 201000300 }.Select(static id => new HeroData(id))];

    [Fact]
    public void A_formation_gives_all_once_every_seat_has_whom_it_asks_for()
    {
        Begin();
        Play(Newcomer);
        var type = FormationModule.GetFormationTypeData(SeaWall)!;
        Assert.Equal([1, 3, 5, 7, 9, 11], type.pointInfo.Keys.Select(static point => (int)point));

        // Nobody fits a formation that isn't being edited.
        Assert.False(FormationUtil.IsMatchFormationPointCondition(type, FormationPointIndex._7, null));
        FormationModule.SetFormationType(SeaWall);
        Assert.True(FormationUtil.IsMatchFormationPointCondition(type, FormationPointIndex._7, null));

        foreach (var hero in Fitting[..4])
            Assert.True(FormationModule.SetStandPoint(hero, FormationModule.GetPointIndexStandable()));
        var placed = FormationModule.formationUserPlayerInfo;
        Assert.Equal(type.pointInfo[FormationPointIndex._1].normalAddEffectDes, FormationUtil.GetFormationPointAddEffectDes(type, FormationPointIndex._1, placed));
        Assert.False(FormationModule.SetStandPoint(Fitting[4], FormationPointIndex._1));
        Assert.True(FormationModule.SetStandPoint(Fitting[4], FormationPointIndex._9));
        Assert.True(FormationUtil.IsAllPointMatch(type, placed));
        Assert.Equal(type.pointInfo[FormationPointIndex._1].activeAddEffectDes, FormationUtil.GetFormationPointAddEffectDes(type, FormationPointIndex._1, placed));

        // In a fight, too; and seats that ask for nobody may stay free.
        Assert.Equal(type.pointInfo[FormationPointIndex._1].activeAddBuffs, FormationUtil.BonusOf(type, FormationPointIndex._1, placed.GetValueOrDefault));
        foreach (var (point, seat) in type.pointInfo)
        {
            var left = placed.Where(other => other.Key != point).ToDictionary();
            Assert.Equal(seat.Needs is null, FormationUtil.BonusOf(type, FormationPointIndex._1, left.GetValueOrDefault) == type.pointInfo[FormationPointIndex._1].activeAddBuffs);
        }

        // A type that no longer exists gives way to the first one.
        FormationModule.SetFormationType(99);
        Assert.Equal((1, FormationPointIndex._2), (FormationModule.formationTypeId, FormationModule.GetPointIndexStandable()));
    }
}
