using Harbour.Engine;

namespace Harbour.Game;

// A hero who picks something up stays where they are.
public partial class CharacterState
{
    public void Collection()
    {
        if (pm.Alive() is not { } motion)
            return;
        motion.Stop(true);
        motion.canMove = false;
        motion.Gather();
    }

    public void EndCollection()
    {
        if (pm.Alive() is not { } motion)
            return;
        motion.canMove = true;
        motion.EndGather();
    }
}
