using Harbour.Engine;

namespace Harbour.Game;

// Who else of a team of players is there.
public partial class SceneUIManager
{
    /// <summary>Shows the head of somebody who came along. Its part "mask" says that they have left.</summary>
    public SceneObject? AddTeamMate(HeroData hero)
    {
        if (Object.Find("teamboss/heroicon") is not { } pattern || Object.Find("teamboss/Herogrid")?.GetComponent<Grid>() is not { } grid)
            return null;
        var made = pattern.Copy(grid.Object);
        made.Active = true;
        FerrowUtil.GetIconAtlasBySindId(made.Find<Sprite>("icon"), hero.skinId);
        made.Find<Sprite>("kuang").SpriteName = ItemData.GetFrameByGradeType(hero.grade);
        grid.LayOut();
        return made;
    }
}
