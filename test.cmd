@echo off
rem Builds everything and runs the tests, as ./test does: test for the quick ones, test all for tours and pictures too, test NAME ... for some.
setlocal
cd /d "%~dp0"
if "%~1"=="" dotnet test --solution Tumblix.slnx -c Release & exit /b
if "%~1"=="all" dotnet test --solution Tumblix.slnx -c Release --explicit on & exit /b
set failed=0
for %%p in (%*) do dotnet test --project tests/%%p -c Release || set failed=1
exit /b %failed%
