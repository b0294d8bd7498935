"""Blender's library casts the rays, so the scripts that bake light run inside it."""
import os
import sys


def enter(script):
    """Starts the script again inside Blender, unless it runs there. Answers its arguments."""
    if 'bpy' not in sys.modules:
        os.environ['PATH'] = '/usr/bin:' + os.environ['PATH']  # whose Python has the libraries that packages install
        command = ['blender', '-b', '-t', '2', '--python-exit-code', '1', '-P', script, '--', *sys.argv[1:]]
        os.execvp('blender', command)
    return sys.argv[sys.argv.index('--') + 1 :]


def leave():
    """Leaving the usual way trips over the worker processes."""
    sys.stdout.flush()
    os._exit(0)
